/*
 * Offers the required user actions as a BehaviorSubject, so that a subscriber gets the current
 * list at once.
 */
import { BehaviorSubject } from 'rxjs';
import type { RequiredUserAction } from '../../_model/required-user-action';

export abstract class RequiredUserActionsService {
  abstract readonly requiredUserActions$: BehaviorSubject<readonly RequiredUserAction[]>;
}
