import { Injectable } from '@angular/core';
import { type ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import { ActionInterpreterService } from '../action-interpreter/action-interpreter.service';
import { OpenExtFileAction, SyncExtFilesAction } from '../action-interpreter/actions';
import { LoadingService } from '../loading/loading.service';
import { underIndicator } from '../loading/under-indicator';
import { ExtFilesService } from './ext-files.service';

/** The PDFs that the back end makes of submitted forms. They come with the attached files. */
@Injectable({ providedIn: 'root' })
export class FormPdfsService {
  private readonly fetch: (pdf: ExtFile | undefined) => Promise<void>;

  constructor(
    private readonly actionInterpreter: ActionInterpreterService,
    extFiles: ExtFilesService,
    loadingService: LoadingService,
  ) {
    this.fetch = underIndicator(loadingService, (pdf: ExtFile | undefined) =>
      pdf ? extFiles.downloadExtFileManual(pdf) : actionInterpreter.executeAction(SyncExtFilesAction),
    );
  }

  /** Opens it, or takes the next step towards having it on the device. */
  async open(pdf: ExtFile | undefined): Promise<void> {
    switch (pdf?.downloadStatus) {
      case ExtFileDownloadStatus.NOT_AVAILABLE:
      case ExtFileDownloadStatus.DOWNLOADING:
        return;
      case ExtFileDownloadStatus.DOWNLOADED:
        return this.actionInterpreter.executeAction(OpenExtFileAction(Number(pdf?.getKezId())));
      default:
        await this.fetch(pdf);
    }
  }
}
