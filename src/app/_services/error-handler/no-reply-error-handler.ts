/*
 * Answers a request that got no reply with an alert that explains what to do, in place of the
 * error's own message.
 */
import { Injectable } from '@angular/core';
import { NoReplyError } from '../../_platform/http/http-messages';
import type { ErrorHandlerResult } from './error-handler-result';
import { NOXErrorHandler } from './nox-error-handler';

/** The phone may be online all the same. */
@Injectable({ providedIn: 'root' })
export class NoReplyErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    // Undefined means that this failure belongs to another handler; an empty object would count as
    // an answer.
    if (!(error instanceof NoReplyError)) return undefined;
    return {
      alert: {
        title: 'ERROR-HANDLERS.GENERIC-ERRORS.TITLE',
        subtitle: 'ERROR-HANDLERS.NO-REPLY.SUBTITLE',
        message: 'ERROR-HANDLERS.NO-REPLY.MESSAGE',
        confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
        confirmFunc: () => {},
        showExportLog: false,
      },
    };
  }
}
