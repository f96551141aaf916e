/*
 * Lets the user report the start of a service job, by giving the inherited executeAction a service
 * job builder with which it opens the wizard.
 */
import { Injectable } from '@angular/core';
import { ServicejobRemoteActionBuilder } from '../../remote-action-builder/builders/servicejob.remote-action-builder';
import { ServicejobRemoteActionType } from '../../remote-action-builder/builders/servicejob.remote-action-type';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class StartOfServicejobActionHandler extends WizardActionHandler {
  protected createBuilder() {
    // Each run gets a new builder, so nothing carries over from an earlier one.
    return new ServicejobRemoteActionBuilder(this.context, ServicejobRemoteActionType.START_OF_SERVICEJOB);
  }
}
