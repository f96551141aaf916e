import { Injectable } from '@angular/core';
import { NoReplyError } from '../../_platform/http/http-messages';
import { errorSummary } from '../../_util/functions/error-details';
import type { ErrorHandlerResult } from './error-handler-result';
import { NOXErrorHandler } from './nox-error-handler';

/** What the databases, files and browsers of the platforms say of a full storage. */
const STORAGE_FULL = /database or disk is full|disk I\/O error|no space left|quota ?exceeded/i;

/** Where the texts are that tell what to do about a failure, whose own message helps nobody. */
export function explanationOf(error: unknown): string | undefined {
  // The phone may be online all the same.
  if (error instanceof NoReplyError) return 'ERROR-HANDLERS.NO-REPLY';
  return STORAGE_FULL.test(errorSummary(error)) ? 'ERROR-HANDLERS.STORAGE-FULL' : undefined;
}

@Injectable({ providedIn: 'root' })
export class ExplainedErrorHandler extends NOXErrorHandler {
  async handleError(error: unknown): Promise<ErrorHandlerResult | undefined> {
    const texts = explanationOf(error);
    if (!texts) return undefined;
    return {
      alert: {
        title: 'ERROR-HANDLERS.GENERIC-ERRORS.TITLE',
        subtitle: `${texts}.SUBTITLE`,
        message: `${texts}.MESSAGE`,
        confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
        confirmFunc: () => {},
        showExportLog: false,
      },
    };
  }
}
