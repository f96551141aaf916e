/*
 * Asks the user for the Bluetooth permissions through the peripherals service and shows a failure
 * by way of the app's central error handling.
 */
import { Injectable } from '@angular/core';
import { ErrorService } from '../../error-handler/error.service';
import { NOXErrorHandlerService } from '../../error-handler/nox-error-handler.service';
import { PeripheralsService } from '../../peripherals/peripherals.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class RequestBluetoothPermissionActionHandler implements ActionHandler {
  constructor(
    private readonly peripherals: PeripheralsService,
    private readonly errorHandlers: NOXErrorHandlerService,
    private readonly errorService: ErrorService,
  ) {}

  async executeAction(): Promise<void> {
    try {
      await this.peripherals.requestBluetoothPermissions();
    } catch (error) {
      // The error is first turned into a result by the handlers, and that result is shown; the
      // action lasts until the showing has settled.
      await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
    }
  }
}
