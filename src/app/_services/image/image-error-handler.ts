import { Injectable } from '@angular/core';
import { messageOf } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { CAMERA_ERROR_CODES, ImageServiceError } from './image-service-error';

/** Failures of camera and gallery: leaving them without a photo is none. */
@Injectable({ providedIn: 'root' })
export class ImageErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const isFromGallery = error instanceof ImageServiceError;
    const { code, translationKey } = isFromGallery ? error : new ImageServiceError(messageOf(error) ?? '');
    if (!isFromGallery && code === CAMERA_ERROR_CODES.UNKNOWN_ERROR) return undefined;
    if (!translationKey) return {};
    return {
      alert: {
        title: 'ERROR-HANDLERS.GENERIC-ERRORS.TITLE',
        subtitle: translationKey,
        message: '',
        messageTranslate: false,
        confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
        confirmFunc: () => {},
        showExportLog: false,
      },
    };
  }
}
