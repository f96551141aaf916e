/*
 * Finds the file by the id in the action's parameters, has its download state checked and then
 * picks one of three ways to show it: the document viewer, the photo viewer or the share function
 * of the device. The file's extension and the app parameters decide which. A file that is not on
 * the device is only logged.
 */
import { Injectable } from '@angular/core';
import { PhotoViewService } from '../../photo-view/photo-view.service';
import type { AppParameter } from '../../../_model/app-parameter';
import type { ExtFile } from '../../../_model/ext-file';
import {
  canOpenInDocumentViewer,
  canOpenInPhotoViewer,
  isDownloaded,
} from '../../../_util/nox-extfile-utils/nox-extfile-utils';
import { AppParameterService } from '../../app-parameter/app-parameter.service';
import { ErrorService } from '../../error-handler/error.service';
import { NOXErrorHandlerService } from '../../error-handler/nox-error-handler.service';
import { ExtFilesService } from '../../ext-files/ext-files.service';
import { PdfOpenerService } from '../../ext-files/pdf-opener.service';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler, ActionParams } from '../action-handler';

/**
 * Read here for the share button of the photo viewer; the call that opens a document does not get
 * it.
 */
const SHARE = 'kezmc.extfiles.enableshareoptionfordocumentviewer';

/** Shows an attached file that is on the device, or lets the user pass it on to an app that can. */
@Injectable({ providedIn: 'root' })
export class OpenExtFileActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly extFiles: ExtFilesService,
    private readonly appParameterService: AppParameterService,
    private readonly photoView: PhotoViewService,
    private readonly pdfOpener: PdfOpenerService,
    private readonly errorHandlers: NOXErrorHandlerService,
    private readonly errorService: ErrorService,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const id = { kezId: Number(params?.['extfileid']), objRef: 'kez/ExtFile' };
    // Has to be awaited before the lookup below, or that lookup could still return the object with
    // the old download state.
    await this.extFiles.checkDownloadedAndUpdate(this.extFiles.getExtFileById(id));
    // The check publishes a new object when the state was wrong.
    const file = this.extFiles.getExtFileById(id);
    const parameters = this.appParameterService.appParameters$.value;
    if (!file || !isDownloaded(file))
      this.logger.warn('OpenExtFileActionHandler', '- the file is not on this device', id.kezId);
    else if (canOpenInDocumentViewer(file.fileextension, parameters))
      await this.pdfOpener.open(
        { pdfPath: file.localFileName, title: file.displayLabel },
        `/feature/documentviewer/${id.kezId}`,
        () => this.extFiles.deleteExtFileLocally(file),
      );
    else if (canOpenInPhotoViewer(file.fileextension, parameters)) this.showPhoto(file, parameters);
    else await this.share(file);
  }

  /** The action ends while the user still looks at it. */
  private showPhoto(file: ExtFile, parameters: AppParameter | undefined): void {
    // Without app parameters this is undefined, and the photo is then shown without the share
    // button.
    const canShare = parameters?.getBooleanParameter(SHARE, true);
    // The viewer takes a list and a start index; here the list holds this one file, so the index
    // is 0.
    void this.photoView.open([file], 0, canShare ? [this.photoView.shareButton] : []);
  }

  private async share(file: ExtFile): Promise<void> {
    try {
      await this.extFiles.shareExtFile(file);
    } catch (error) {
      // The failure is turned into a message for the user and goes no further, so the action ends
      // normally even if sharing failed.
      await this.errorService.showErrorHandlerResult(await this.errorHandlers.handleError(error));
    }
  }
}
