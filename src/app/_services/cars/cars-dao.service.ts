/*
 * Serves as the injection token for the storage of cars.
 */
import type { Car } from '../../_model/car';
import { DataDaoService } from '../data/data-dao.service';

export abstract class CarsDaoService extends DataDaoService<Car[]> {}
