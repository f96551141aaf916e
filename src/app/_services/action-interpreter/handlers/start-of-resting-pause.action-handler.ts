/*
 * Lets the user report the start of a resting pause: the inherited executeAction asks
 * createBuilder for a business trip event builder and opens the wizard with it.
 */
import { Injectable } from '@angular/core';
import { BusinessTripEventRemoteActionBuilder } from '../../remote-action-builder/builders/business-trip-event.remote-action-builder';
import { BusinessTripEventRemoteActionType } from '../../remote-action-builder/builders/business-trip-event.remote-action-type';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class StartOfRestingPauseActionHandler extends WizardActionHandler {
  protected createBuilder() {
    // There is no condition, so the wizard opens whatever the client state holds.
    return new BusinessTripEventRemoteActionBuilder(
      this.context,
      BusinessTripEventRemoteActionType.START_OF_RESTING_PAUSE,
    );
  }
}
