/*
 * Gives the inherited wizard its builder, made from the inherited context; unlike the checked
 * wizards, it names no levels to fulfil first.
 */
import { Injectable } from '@angular/core';
import { DriverPassengerRemoteActionBuilder } from '../../remote-action-builder/builders/driver-passenger.remote-action-builder';

import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class DriverPassengerIdentificationActionHandler extends WizardActionHandler {
  protected createBuilder() {
    return new DriverPassengerRemoteActionBuilder(this.context);
  }
}
