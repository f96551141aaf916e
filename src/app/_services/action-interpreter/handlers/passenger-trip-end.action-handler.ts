/*
 * Supplies the wizard base class with the builder for the end of a passenger trip, which needs
 * nothing but the context.
 */
import { Injectable } from '@angular/core';
import { PassengerTripEndActionBuilder } from '../../remote-action-builder/builders/passenger-trip-end.remote-action-builder';

import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class PassengerTripEndActionHandler extends WizardActionHandler {
  protected createBuilder() {
    return new PassengerTripEndActionBuilder(this.context);
  }
}
