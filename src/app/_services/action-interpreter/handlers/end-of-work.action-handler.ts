/*
 * Opens the wizard that ends the working day, after the checks for all that ends with it.
 */
import { Injectable } from '@angular/core';
import { RequiredUserActionLevel } from '../../../_model/required-user-action';
import { WorkingTimeRemoteActionBuilder } from '../../remote-action-builder/builders/working-time.remote-action-builder';
import { WorkingTimeRemoteActionType } from '../../remote-action-builder/builders/working-time.remote-action-type';
import { CheckedWizardActionHandler } from './checked-wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class EndOfWorkActionHandler extends CheckedWizardActionHandler {
  protected *levels() {
    if (this.state?.jobSectionId) yield RequiredUserActionLevel.END_JOBSECTION;
    // The generator resumes only after the previous level was passed, so this reads the state as
    // it is by then. With a job but no section, the levels are END_SERVICEJOB, then END_WORKDAY.
    if (this.state?.serviceJobId) yield RequiredUserActionLevel.END_SERVICEJOB;
    yield RequiredUserActionLevel.END_WORKDAY;
  }

  protected createBuilder() {
    return new WorkingTimeRemoteActionBuilder(this.context, WorkingTimeRemoteActionType.END_OF_WORK);
  }
}
