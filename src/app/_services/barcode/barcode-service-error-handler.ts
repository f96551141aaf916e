/*
 * Translates failures of the camera scanner into what the user is to see. The message of the error
 * alone decides: it is compared with the known values of BarcodeError, and the result describes an
 * alert by its text keys. An error that is not among them is logged and answered with undefined.
 */
import { Injectable } from '@angular/core';
import { BarcodeError } from '../../_platform/barcode-scanner/barcode-error';
import { SystemSettings } from '../../_platform/system-settings/system-settings';
import { messageOf } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { LoggingService } from '../logging/logging.service';

const NAME = 'BarcodeServiceErrorHandler';
const TEXTS = 'ERROR-HANDLERS.BARCODE-ERRORS';
const PERMISSION_TEXTS = `${TEXTS}.CAMERA_PERMISSION_DENIED`;

/** Failures of the camera scanner: cancelling it is none. */
@Injectable({ providedIn: 'root' })
export class BarcodeServiceErrorHandler extends NOXErrorHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly systemSettings: SystemSettings,
  ) {
    super();
  }

  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const message = messageOf(error);
    switch (message) {
      case BarcodeError.CANCELLED:
      case BarcodeError.CANCELLED_ANDROID:
        // An empty result means recognized but nothing to show, unlike undefined, which means not
        // recognized.
        return {};
      case BarcodeError.CAMERA_PERMISSION_DENIED:
      case BarcodeError.CAMERA_PERMISSION_DENIED_ANDROID:
        return this.explainPermission();
      case BarcodeError.NO_CAMERA:
        return { alert: alertWith(`${TEXTS}.NO_CAMERA`) };
      default:
        this.logger.error(NAME, '- given error', message, 'is not of type BarcodeError');
        return undefined;
    }
  }

  private explainPermission(): ErrorHandlerResult {
    const alert = alertWith(PERMISSION_TEXTS);
    // Where the system settings cannot be opened, the alert gets another message and no confirm
    // button.
    if (!this.systemSettings.isAvailable)
      return { alert: { ...alert, message: `${PERMISSION_TEXTS}.MESSAGE-BROWSER` } };
    return {
      alert: {
        ...alert,
        confirm: `${PERMISSION_TEXTS}.CONFIRM`,
        // A failure has no caller any more: the global error handler shows it.
        confirmFunc: () => void this.systemSettings.openApp(),
      },
    };
  }
}

/**
 * Builds keys, not finished texts: NO_CAMERA leads to
 * "ERROR-HANDLERS.BARCODE-ERRORS.NO_CAMERA.TITLE" and its siblings, so each group of texts needs
 * all four entries.
 */
function alertWith(texts: string) {
  return {
    title: `${texts}.TITLE`,
    subtitle: `${texts}.SUBTITLE`,
    message: `${texts}.MESSAGE`,
    cancel: `${texts}.CANCEL`,
    showExportLog: false,
  };
}
