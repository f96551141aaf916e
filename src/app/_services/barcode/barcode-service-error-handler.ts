import { Injectable } from '@angular/core';
import { BarcodeError } from '../../_platform/qr-scanner/barcode-error';
import { messageOf } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';

const PERMISSION_TEXTS = 'ERROR-HANDLERS.BARCODE-ERRORS.CAMERA_PERMISSION_DENIED';

/** Failures of the camera scanner: cancelling it is none. */
@Injectable({ providedIn: 'root' })
export class BarcodeServiceErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    switch (messageOf(error)) {
      case BarcodeError.CANCELLED:
        return {};
      case BarcodeError.CAMERA_PERMISSION_DENIED:
        return {
          alert: {
            title: `${PERMISSION_TEXTS}.TITLE`,
            subtitle: `${PERMISSION_TEXTS}.SUBTITLE`,
            message: `${PERMISSION_TEXTS}.MESSAGE`,
            cancel: `${PERMISSION_TEXTS}.CANCEL`,
            showExportLog: false,
          },
        };
      default:
        return undefined;
    }
  }
}
