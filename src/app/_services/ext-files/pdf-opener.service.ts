/*
 * Chooses between three ways to show a PDF from the kind of viewer on the device and the app
 * parameters, and handles the failures of the first two. A system viewer that finds the copy
 * unusable has it discarded before the user gets a message. A failure of another app goes to the
 * error handler together with the package name. Whatever fits neither viewer ends on the app's own
 * page.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import type { ViewPdfOptions } from '../../../../plugins/nox-pdf/src';
import { PdfViewer } from '../../_platform/pdf-viewer/pdf-viewer';
import { messageOf } from '../../_util/functions/error-details';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ErrorService } from '../error-handler/error.service';
import { KezErrorHandler } from '../error-handler/kez-error-handler';
import { NOXErrorHandlerService } from '../error-handler/nox-error-handler.service';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { ExtFileError } from './ext-file-error';

/** A file in the download area. */
export type Pdf = Pick<ViewPdfOptions, 'pdfPath' | 'title' | 'customFolder'>;

/** Shows PDFs where the server wants them shown: by the system, by another app or in this one. */
@Injectable({ providedIn: 'root' })
export class PdfOpenerService {
  constructor(
    private readonly logger: LoggingService,
    private readonly viewer: PdfViewer,
    private readonly appParameterService: AppParameterService,
    private readonly errorHandlers: NOXErrorHandlerService,
    private readonly errorService: ErrorService,
    private readonly kezErrorHandler: KezErrorHandler,
    private readonly navigation: NavController,
    private readonly translate: TranslateService,
  ) {}

  /**
   * @param ownPage the address of the app's page for it
   * @param discard called when the device's copy is unusable, before the user is told
   */
  async open(pdf: Pdf, ownPage: string, discard = async (): Promise<void> => {}): Promise<void> {
    // Read at each call, so a changed parameter counts at once. While there are no parameters, the
    // app's own page is used.
    const parameters = this.appParameterService.appParameters$.value;
    // The kind of viewer and its own parameter must both fit: a system viewer with only the
    // parameter for the external one leads to the app's page.
    if (
      this.viewer.kind === 'system' &&
      parameters?.getBooleanParameter('kezmc.extfiles.usenativedocumentviewer')
    )
      await this.openInSystem(pdf, discard);
    else if (
      this.viewer.kind === 'other app' &&
      parameters?.getBooleanParameter('kezmc.extfiles.useexternaldocumentviewer')
    )
      await this.openInOtherApp(pdf, toText(parameters['kezmc.extfiles.externaldocumentviewer']));
    else await this.navigation.navigateForward(ownPage);
  }

  private async openInSystem(pdf: Pdf, discard: () => Promise<void>): Promise<void> {
    try {
      // The label is loaded inside the `try`, so a failure of that is logged as well.
      await this.viewer.view({ ...pdf, backLabel: await loadedText(this.translate, 'COMMON.BACK') });
    } catch (error) {
      this.logger.error('PdfOpenerService', '- the system cannot show', pdf.pdfPath, error);
      // Only a missing or invalid copy is told to the user. Other failures end with the log entry,
      // and `open` resolves.
      if (messageOf(error) !== `${ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID}`) return;
      // Awaited before the message; if it rejects, the message is not shown and `open` rejects.
      await discard();
      await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
    }
  }

  private async openInOtherApp(pdf: Pdf, packageName: string): Promise<void> {
    try {
      await this.viewer.view({ ...pdf, packageName });
    } catch (error) {
      await this.kezErrorHandler.handleError(error, { packageName });
    }
  }
}
