import { BehaviorSubject } from 'rxjs';
import type { Car } from '../../_model/car';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The vehicles and trailers of the company. */
export abstract class CarsService {
  abstract readonly cars$: BehaviorSubject<Car[]>;
  abstract getCarById(id: KEZObjectId | undefined): Car | undefined;
}
