/*
 * Turns the failures named in PeripheralError into alerts. The message of the error alone picks
 * the answer, and the texts are translation keys built from the name of the case. The two
 * permission failures differ in what confirming does: one hands over an action that requests the
 * permission, the other opens the settings. Anything else gives undefined, so that another handler
 * can take it.
 */
import { Injectable } from '@angular/core';
import { SystemSettings } from '../../_platform/system-settings/system-settings';
import { messageOf } from '../../_util/functions/error-details';
import { RequestBTPermissionAction } from '../action-interpreter/actions';
import type { ErrorHandlerAlert, ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { LoggingService } from '../logging/logging.service';
import { PeripheralError } from './peripheral-error';

const NAME = 'PeripheralErrorHandler';
const TEXTS = 'ERROR-HANDLERS.PERIPHERAL-ERRORS';

/** Explains what keeps the app from a Bluetooth device, and leads to the permission that is missing. */
@Injectable({ providedIn: 'root' })
export class PeripheralErrorHandler extends NOXErrorHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly settings: SystemSettings,
  ) {
    super();
  }

  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const message = messageOf(error);
    switch (message) {
      case PeripheralError.UNKNOWN_DEVICE_TYPE:
        // Confirming has nothing to do: this alert only informs.
        return { alert: { ...this.texts('UNKNOWN_DEVICE_TYPE'), confirmFunc: () => {} } };
      case PeripheralError.BT_PERMISSION_PROMPT:
        return {
          alert: {
            ...this.texts('BT_PERMISSION_PROMPT'),
            confirmAction: RequestBTPermissionAction,
            cancel: `${TEXTS}.BT_PERMISSION_PROMPT.CANCEL`,
            cancelFunc: () => this.logger.log(NAME, 'Prealert cancel pressed, cannot request permission'),
          },
        };
      case PeripheralError.BT_PERMISSION_DENIED:
        return {
          alert: {
            ...this.texts('BT_PERMISSION_DENIED'),
            // The alert does not wait for the settings to open.
            confirmFunc: () => void this.settings.openApp(),
            cancel: `${TEXTS}.BT_PERMISSION_DENIED.CANCEL`,
            cancelFunc: () => this.logger.log(NAME, 'Prealert cancel pressed, cannot redirect to settings'),
          },
        };
      case PeripheralError.NOT_IN_BROWSER:
        return { alert: { ...this.texts('NOT_IN_BROWSER'), confirmFunc: () => {} } };
      default:
        // Errors that belong to other handlers come through here as well, so this entry in the log
        // need not point to a Bluetooth problem.
        this.logger.error(NAME, 'given error', message, 'is not of type PeripheralError');
        return undefined;
    }
  }

  /**
   * Takes the name of the enum member, not its value: NOT_IN_BROWSER leads to the key ending in
   * NOT_IN_BROWSER.TITLE. A new case needs its texts under its own name.
   */
  private texts(name: keyof typeof PeripheralError): ErrorHandlerAlert {
    return {
      title: `${TEXTS}.${name}.TITLE`,
      subtitle: `${TEXTS}.${name}.SUBTITLE`,
      message: `${TEXTS}.${name}.MESSAGE`,
      confirm: `${TEXTS}.${name}.CONFIRM`,
      showExportLog: false,
    };
  }
}
