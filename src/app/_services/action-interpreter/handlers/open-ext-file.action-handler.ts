import { Injectable } from '@angular/core';
import type { ExtFile } from '../../../_model/ext-file';
import { canOpenInDocumentViewer, isDownloaded } from '../../../_util/nox-extfile-utils/nox-extfile-utils';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { ErrorService } from '../../error-handler/error.service';
import { NOXErrorHandlerService } from '../../error-handler/nox-error-handler.service';
import { ExtFilesService } from '../../ext-files/ext-files.service';
import { PdfOpenerService } from '../../ext-files/pdf-opener.service';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler, ActionParams } from '../action-handler';

/** Shows an attached file that is on the device, or lets the user pass it on to an app that can. */
@Injectable({ providedIn: 'root' })
export class OpenExtFileActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly extFiles: ExtFilesService,
    private readonly appParameterService: AppParameterService,
    private readonly pdfOpener: PdfOpenerService,
    private readonly errorHandlers: NOXErrorHandlerService,
    private readonly errorService: ErrorService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const id = { kezId: Number(params?.['extfileid']), objRef: 'kez/ExtFile' };
    await this.extFiles.checkDownloadedAndUpdate(this.extFiles.getExtFileById(id));
    // The check publishes a new object when the state was wrong.
    const file = this.extFiles.getExtFileById(id);
    if (!file || !isDownloaded(file))
      this.logger.warn('OpenExtFileActionHandler', '- the file is not on this device', id.kezId);
    else if (canOpenInDocumentViewer(file.fileextension, this.appParameterService.appParameters$.value))
      await this.pdfOpener.open(
        { pdfPath: file.localFileName, title: file.displayLabel },
        `/feature/documentviewer/${id.kezId}`,
        () => this.extFiles.deleteExtFileLocally(file),
      );
    else await this.share(file);
  }

  private async share(file: ExtFile): Promise<void> {
    try {
      await this.extFiles.shareExtFile(file);
    } catch (error) {
      await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
    }
  }
}
