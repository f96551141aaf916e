import { Injectable } from '@angular/core';
import type { KEZAction } from '../../../_model/kez-action';
import { JobSectionPrecondition } from './job-section-precondition';
import type { Precondition, RunAction } from './precondition';
import { RequiredFormsPrecondition } from './required-forms-precondition';

@Injectable({ providedIn: 'root' })
export class ActionPreconditions {
  private readonly preconditions: readonly Precondition[];

  constructor(jobSection: JobSectionPrecondition, requiredForms: RequiredFormsPrecondition) {
    this.preconditions = [jobSection, requiredForms];
  }

  /**
   * False when something must be done first: then an alert is shown, whose buttons go on with the action.
   * Rejects when a condition cannot be checked.
   */
  async canPerformAction(action: KEZAction, run: RunAction): Promise<boolean> {
    for (const precondition of this.preconditions) if (!(await precondition.isMet(action, run))) return false;
    return true;
  }
}
