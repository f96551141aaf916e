import type { ErrorHandlerResult } from './error-handler-result';

/**
 * Answers the failures of one area; also the token of the ordered list of all handlers. Gives nothing for a
 * failure that is not its own.
 */
export abstract class NOXErrorHandler {
  abstract handleError(
    error: unknown,
    params?: Record<string, unknown>,
  ): Promise<ErrorHandlerResult | undefined>;
}
