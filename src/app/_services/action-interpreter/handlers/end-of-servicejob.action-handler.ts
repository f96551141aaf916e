/*
 * Opens the wizard that ends a job, after the required user actions are done.
 */
import { Injectable } from '@angular/core';
import { RequiredUserActionLevel } from '../../../_model/required-user-action';
import { ServicejobRemoteActionBuilder } from '../../remote-action-builder/builders/servicejob.remote-action-builder';
import { ServicejobRemoteActionType } from '../../remote-action-builder/builders/servicejob.remote-action-type';
import { CheckedWizardActionHandler } from './checked-wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class EndOfServicejobActionHandler extends CheckedWizardActionHandler {
  /**
   * A field, so that a subclass can replace it; `createBuilder` reads it only when called, after
   * the override is in place.
   */
  protected readonly type: ServicejobRemoteActionType = ServicejobRemoteActionType.END_OF_SERVICEJOB;

  protected *levels() {
    // A job section still open ends with the job, so its level comes first.
    if (this.state?.jobSectionId) yield RequiredUserActionLevel.END_JOBSECTION;
    yield RequiredUserActionLevel.END_SERVICEJOB;
  }

  protected createBuilder() {
    return new ServicejobRemoteActionBuilder(this.context, this.type);
  }
}
