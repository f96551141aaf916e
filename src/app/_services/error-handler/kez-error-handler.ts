import { ErrorHandler, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { errorDetails, messageOf } from '../../_util/functions/error-details';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { ErrorService } from './error.service';
import { NOXErrorHandlerService } from './nox-error-handler.service';

const NAME = 'KezErrorHandler';
const LANGUAGE_FILES = '/assets/i18n/';
/** The browser's own notice that it reports some sizes one frame later. Nothing has failed. */
const LATE_SIZES = 'ResizeObserver loop';

/** Receives every failure that nothing else caught. Code that caught one may call it, too. */
@Injectable({ providedIn: 'root' })
export class KezErrorHandler extends ErrorHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly errorService: ErrorService,
    private readonly errorHandlers: NOXErrorHandlerService,
  ) {
    super();
  }

  /** Never rejects: the framework does not wait for it and would report the rejection here again, without end. */
  override async handleError(error: unknown, params?: Record<string, unknown>): Promise<void> {
    if (messageOf(error)?.includes(LATE_SIZES)) return;
    try {
      super.handleError(error);
      this.logger.error(NAME, 'Unhandled', errorDetails(error));
      // The app works on without a language file, in German or with the texts it has. The address is relative.
      if ((messageOf(error)?.indexOf(LANGUAGE_FILES) ?? -1) > 0) return;
      await this.show(error, params);
    } catch (failure) {
      this.logger.error(NAME, '- could not show the error:', errorDetails(failure));
    }
  }

  private async show(error: unknown, params?: Record<string, unknown>): Promise<void> {
    const result = await this.askHandlers(error, params);
    if (result) {
      this.logger.error(NAME, '- show error handler for', result);
      await this.errorService.showErrorHandlerResult(result);
    } else {
      const text = await loadedText(this.translate, 'ERROR.COMMON.INTERNAL-ERROR-MESSAGE');
      await this.errorService.showErrorAlert(text, error);
    }
  }

  private async askHandlers(error: unknown, params?: Record<string, unknown>) {
    try {
      return await this.errorHandlers.handleError(error, params);
    } catch (failure) {
      this.logger.error(NAME, '- an error handler failed:', errorDetails(failure));
      return undefined;
    }
  }
}
