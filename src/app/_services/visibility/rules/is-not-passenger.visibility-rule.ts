/*
 * Shows an entry to everyone not marked as passenger.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class IsNotPassengerVisibilityService extends VisibilityRuleService {
  readonly name = 'isNotPassenger';

  constructor(private readonly clientState: ClientStateService) {
    super();
  }

  isVisible(): boolean {
    const state = this.clientState.theState.value;
    // Only an explicit true hides the entry; with no state, or the flag unset, it is shown.
    return state?.isPassenger !== true;
  }
}
