/*
 * Lets the user report the start of a waiting time: createBuilder supplies a working time builder,
 * and the inherited executeAction opens the wizard with it.
 */
import { Injectable } from '@angular/core';
import { WorkingTimeRemoteActionBuilder } from '../../remote-action-builder/builders/working-time.remote-action-builder';
import { WorkingTimeRemoteActionType } from '../../remote-action-builder/builders/working-time.remote-action-type';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class StartOfWaitActionHandler extends WizardActionHandler {
  protected createBuilder() {
    // Only the type passed here sets this request apart from other working time requests.
    return new WorkingTimeRemoteActionBuilder(this.context, WorkingTimeRemoteActionType.START_OF_WAIT);
  }
}
