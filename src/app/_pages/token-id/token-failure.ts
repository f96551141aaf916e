import { HttpFailure } from '../../_services/communication/http-failure';
import { messageOf } from '../../_util/functions/error-details';

/** What the page shows for a code that was not accepted. */
export interface TokenFailure {
  /** The text that tells whether the back end refused the code, failed itself or was not reached. */
  outcome: 'ERROR' | 'SERVER-FAILED' | 'NOT-CHECKED';
  /** Key of a text. */
  errorMessage: string;
  /** Finished text. */
  errorDetail?: string;
  statusCode?: number;
}

export function toTokenFailure(error: unknown): TokenFailure {
  if (!(error instanceof HttpFailure) || !error.status)
    return {
      outcome: 'NOT-CHECKED',
      errorMessage: 'ERROR.COMMON.INTERNAL-ERROR',
      errorDetail: messageOf(error),
    };
  return {
    outcome: error.status < 500 ? 'ERROR' : 'SERVER-FAILED',
    errorMessage: error.error?.messageCode || 'ERROR.COMMON.UNKNOWN-ERROR',
    statusCode: error.status,
  };
}
