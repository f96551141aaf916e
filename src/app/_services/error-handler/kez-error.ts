/*
 * An error of the app itself that carries a code and knows its own alert. The code picks the group
 * of translation keys; from it the error either shows its alert directly or describes it as a
 * result for the handler chain.
 */
import type { TranslateService } from '@ngx-translate/core';
import type { AlertService } from '../alert/alert.service';
import type { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import type { ErrorHandlerResult } from './error-handler-result';

export enum KEZErrorCodes {
  /**
   * The value is 0 and therefore falsy, so a code has to be compared, not tested for truth.
   */
  TIMEOUT = 0,
}

export class KezError extends Error {
  override readonly name = 'KezError';

  constructor(
    message: string,
    readonly code: KEZErrorCodes,
  ) {
    super(message);
  }

  /** Shows the error at once, without asking the error handlers. */
  async handleError(
    logger: LoggingService,
    translate: TranslateService,
    alertService: AlertService,
  ): Promise<void> {
    logger.error(`KezError handling Error with code ${this.code} and message ${this.message}`);
    const prefix = this.getTranslationPrefixForErrorCode();
    const exportLog = this.showLogExport();
    await alertService.show({
      title: await loadedText(translate, `${prefix}.TITLE`),
      subtitle: await loadedText(translate, `${prefix}.SUBTITLE`),
      message: await loadedText(translate, `${prefix}.MESSAGE`),
      confirm: exportLog ? await loadedText(translate, 'COMMON.ERROR.EXPORT-LOG') : undefined,
      onConfirm: exportLog ? alertService.exportLogFn : undefined,
      backdropDismiss: false,
      cancel: await loadedText(translate, `${prefix}.ABORT`),
    });
  }

  /**
   * A known code gets its translated message. Another one shows code and message as finished text:
   * code 5 with the message Odd gives "Err: 5 - Odd", and messageTranslate is false so that this
   * is not looked up as a key.
   */
  getErrorHandlerResult(): ErrorHandlerResult {
    const prefix = this.getTranslationPrefixForErrorCode();
    const known = this.isKnownCode();
    return {
      alert: {
        title: `${prefix}.TITLE`,
        subtitle: `${prefix}.SUBTITLE`,
        message: known ? `${prefix}.MESSAGE` : `Err: ${this.code} - ${this.message}`,
        messageTranslate: known,
        confirm: `${prefix}.CONFIRM`,
        confirmFunc: () => {},
        showExportLog: this.showLogExport(),
      },
    };
  }

  /**
   * Every group of keys named here needs the texts that the two methods above append, such as
   * TITLE and SUBTITLE.
   */
  getTranslationPrefixForErrorCode(): string {
    return this.isKnownCode() ? 'KEZERROR.TIMEOUT' : 'ERROR-HANDLERS.GENERIC-ERRORS';
  }

  isKnownCode(): boolean {
    return this.code === KEZErrorCodes.TIMEOUT;
  }

  showLogExport(): boolean {
    return false;
  }
}
