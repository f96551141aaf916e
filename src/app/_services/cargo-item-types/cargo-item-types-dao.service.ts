/*
 * Gives the storage of cargo item types an abstract class that can serve as injection token.
 */
import type { CargoItemType } from '../../_model/cargo-item-type';
import { DataDaoService } from '../data/data-dao.service';

export abstract class CargoItemTypesDaoService extends DataDaoService<CargoItemType[]> {}
