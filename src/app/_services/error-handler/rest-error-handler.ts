/*
 * Turns a failed reply or a KezError into an alert, preferring the words of the server to the
 * general ones.
 */
import { Injectable } from '@angular/core';
import { isDefinedAndNotNull, isDict, textMember } from '../../_util/functions/values';
import { ErrorHandlerResult } from './error-handler-result';
import { KezError } from './kez-error';
import { NOXErrorHandler } from './nox-error-handler';

/** Failures of the back end: a reply that reports one, and a request that took too long. */
@Injectable({ providedIn: 'root' })
export class RestErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    // The shape decides, not the class. A reply without a body does not match and is left to the
    // later handlers.
    if (isDict(error) && isDefinedAndNotNull(error['status']) && isDefinedAndNotNull(error['error'])) {
      // An empty message or messageCode counts as none, and the general key takes its place. The
      // server's message is finished text, its messageCode a key.
      const message = textMember(error['error'], 'message');
      return {
        alert: {
          title: 'ERROR-HANDLERS.GENERIC-ERRORS.TITLE',
          subtitle: textMember(error['error'], 'messageCode') || 'ERROR-HANDLERS.GENERIC-ERRORS.SUBTITLE',
          message: message || 'ERROR-HANDLERS.GENERIC-ERRORS.MESSAGE',
          messageTranslate: !message,
          confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
          confirmFunc: () => {},
          showExportLog: false,
        },
      };
    }
    return error instanceof KezError ? error.getErrorHandlerResult() : undefined;
  }
}
