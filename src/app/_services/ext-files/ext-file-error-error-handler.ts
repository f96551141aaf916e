import { Injectable } from '@angular/core';
import { NOXPdf } from '../../../../plugins/nox-pdf/src';
import { messageOf } from '../../_util/functions/error-details';
import { toText } from '../../_util/functions/values';
import type { ErrorHandlerResult } from '../error-handler/error-handler-result';
import { NOXErrorHandler } from '../error-handler/nox-error-handler';
import { LoggingService } from '../logging/logging.service';
import { ExtFileError } from './ext-file-error';

const NAME = 'ExtFileErrorErrorHandler';

/** The keys of the texts do not repeat the names of the errors. */
const TEXTS: ReadonlyMap<string | undefined, string> = new Map([
  [ExtFileError.COULD_NOT_SHARE, 'COULD_NOT_SHARE'],
  [ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID, 'LOCALFILE_NOT_FOUND_OR_INVALID'],
  [ExtFileError.EXTERNALVIEWERNOTINSTALLED, 'EXTERNAL_VIEWER_NOT_INSTALLED'],
]);

/** Failures around attached files, wherever they come from. */
@Injectable({ providedIn: 'root' })
export class ExtFileErrorErrorHandler extends NOXErrorHandler {
  constructor(private readonly logger: LoggingService) {
    super();
  }

  /** @param params with the `packageName` of the app that should have shown the file */
  async handleError(
    error: unknown,
    params?: Record<string, unknown>,
  ): Promise<ErrorHandlerResult | undefined> {
    const message = messageOf(error);
    const texts = TEXTS.get(message);
    if (!texts) {
      this.logger.log(NAME, '- given error', message, 'is not of type ExtFileError');
      return undefined;
    }
    const isViewerMissing = message === `${ExtFileError.EXTERNALVIEWERNOTINSTALLED}`;
    const prefix = `ERROR-HANDLERS.EXTFILE-ERRORS.${texts}`;
    return {
      alert: {
        title: `${prefix}.TITLE`,
        subtitle: `${prefix}.SUBTITLE`,
        message: `${prefix}.MESSAGE`,
        confirm: `${prefix}.CONFIRM`,
        confirmFunc: isViewerMissing ? () => this.openStore(toText(params?.['packageName'])) : () => {},
        showExportLog: false,
      },
    };
  }

  private openStore(packageName: string): void {
    this.logger.log(NAME, '- open the store page of', packageName);
    // A failure has no caller any more: the global error handler shows it.
    void NOXPdf.openStorePage({ packageName });
  }
}
