import { Injectable } from '@angular/core';
import { messageOf } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { FormFieldError } from './form-field-error';

/** The stems of the alerts' texts. */
const TEXTS = new Map<string | undefined, string>([
  [FormFieldError.INACTIVE_MATERIAL_FOUND, 'INACTIVE_MATERIAL_FOUND'],
]);

@Injectable({ providedIn: 'root' })
export class FormFieldErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const name = TEXTS.get(messageOf(error));
    if (!name) return undefined;
    const texts = `ERROR-HANDLERS.FORMFIELD-ERRORS.${name}`;
    return {
      alert: {
        title: `${texts}.TITLE`,
        subtitle: `${texts}.SUBTITLE`,
        message: `${texts}.MESSAGE`,
        confirm: `${texts}.CONFIRM`,
        confirmFunc: () => undefined,
        showExportLog: false,
      },
    };
  }
}
