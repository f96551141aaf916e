import { HttpFailure } from '../../_services/communication/http-failure';
import { messageOf } from '../../_util/functions/error-details';

/** What the page shows for a code that was not accepted. */
export interface TokenFailure {
  /** Whether the back end looked at the code and refused it. Else the code may well be right. */
  isRefused: boolean;
  /** Key of a text. */
  errorMessage: string;
  /** Finished text. */
  errorDetail?: string;
  statusCode?: number;
}

export function toTokenFailure(error: unknown): TokenFailure {
  if (!(error instanceof HttpFailure) || !error.status)
    return {
      isRefused: false,
      errorMessage: 'ERROR.COMMON.INTERNAL-ERROR',
      errorDetail: messageOf(error),
    };
  return {
    isRefused: error.status < 500,
    errorMessage: error.error?.messageCode || 'ERROR.COMMON.UNKNOWN-ERROR',
    statusCode: error.status,
  };
}
