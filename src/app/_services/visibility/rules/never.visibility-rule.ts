/*
 * Gives menu definitions a rule that hides an entry in every state.
 */
import { Injectable } from '@angular/core';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class NeverVisibilityService extends VisibilityRuleService {
  readonly name = 'never';

  isVisible(): boolean {
    return false;
  }
}
