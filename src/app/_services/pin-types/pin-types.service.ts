/*
 * The reading side of the pin types: a subject whose current list can be read without waiting.
 */
import type { BehaviorSubject } from 'rxjs';
import type { PinType } from '../../_model/pin-type';

export abstract class PinTypesService {
  abstract readonly pinTypes$: BehaviorSubject<PinType[]>;
}
