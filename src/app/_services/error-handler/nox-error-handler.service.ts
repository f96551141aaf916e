import { Inject, Injectable } from '@angular/core';
import { messageOf } from '../../_util/functions/error-details';
import { LoggingService } from '../logging/logging.service';
import { ErrorHandlerResult } from './error-handler-result';
import { NOXErrorHandler } from './nox-error-handler';

const NAME = 'NOXErrorHandlerService';

/** Decides what the user gets for a failure: the first handler that answers wins, else there is a general alert. */
@Injectable()
export class NOXErrorHandlerService {
  constructor(
    private readonly logger: LoggingService,
    @Inject(NOXErrorHandler) private readonly handlers: readonly NOXErrorHandler[],
  ) {}

  /** Gives nothing only when there is no error. Pass the result to `ErrorService.showErrorHandlerResult`. */
  async handleError(
    error: unknown,
    params?: Record<string, unknown>,
  ): Promise<ErrorHandlerResult | undefined> {
    if (error == null) {
      this.logger.error(NAME, '- handleError was called without an error');
      return undefined;
    }
    for (const handler of this.handlers) {
      const result = await handler.handleError(error, params);
      if (result) return result;
    }
    const message = messageOf(error);
    this.logger.error(NAME, '- No Error handler found for', message);
    return {
      alert: {
        title: 'ERROR-HANDLERS.GENERIC-ERRORS.TITLE',
        subtitle: 'ERROR-HANDLERS.GENERIC-ERRORS.SUBTITLE',
        message: message ?? 'ERROR-HANDLERS.GENERIC-ERRORS.MESSAGE',
        messageTranslate: message === undefined,
        confirm: 'ERROR-HANDLERS.GENERIC-ERRORS.CONFIRM',
        confirmFunc: () => {},
        showExportLog: true,
      },
    };
  }
}
