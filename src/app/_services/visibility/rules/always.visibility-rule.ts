/*
 * Gives menu definitions a rule that holds whatever the state or params.
 */
import { Injectable } from '@angular/core';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class AlwaysVisibilityService implements VisibilityRuleService {
  readonly name = 'always';

  isVisible(): boolean {
    return true;
  }
}
