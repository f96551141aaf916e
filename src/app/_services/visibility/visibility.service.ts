/*
 * Decides whether a menu or entry is shown, from the system state first and then from a named
 * rule. An entry that sets neither is visible.
 */
import { Inject, Injectable } from '@angular/core';
import { SystemState } from '../../_model/client-state';
import type { MenuVisibility } from '../../_model/menu-entry';
import { ClientStateService } from '../client-state/client-state.service';
import { LoggingService } from '../logging/logging.service';
import { VisibilityRuleService } from './visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class VisibilityService {
  constructor(
    private readonly logger: LoggingService,
    private readonly clientStateService: ClientStateService,
    @Inject(VisibilityRuleService) private readonly rules: readonly VisibilityRuleService[],
  ) {}

  evaluate({ state, rule, ruleParams }: MenuVisibility): boolean {
    // Without a client state the system counts as being in state NONE.
    const current = this.clientStateService.theState.value?.getSystemState() ?? SystemState.NONE;
    // The state check comes first, so a rule is not asked in a state that already excludes the
    // entry.
    if (state && !state.includes(current)) return false;
    return !rule || this.evaluateVisibility(rule, ruleParams);
  }

  evaluateVisibility(rule: string, params?: unknown): boolean {
    const found = this.rules.find(({ name }) => name === rule);
    if (found) return found.isVisible(params);
    // A misspelt name hides the entry and leaves a trace in the log instead of throwing.
    this.logger.warn('VisibilityService', 'not implemented rule:', rule, '- defaulting to false');
    return false;
  }
}
