/*
 * Serves as the injection token for the storage of load carriers.
 */
import type { CargoItem } from '../../_model/cargo-item';
import { BookedDaoService } from '../data/booked-data.service';

export abstract class CargoItemsDaoService extends BookedDaoService<CargoItem> {}
