/*
 * Fetches the document under a loading indicator into a temporary file and then hands that file to
 * the viewer. A failed download is turned into false inside the fetch, so the caller can tell it
 * from a failure to display and choose the matching warning. Both ways end in the same helper,
 * which logs first and then alerts the user.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { OpenTempFileAction } from '../../../../_services/action-interpreter/actions';
import { ActionInterpreterService } from '../../../../_services/action-interpreter/action-interpreter.service';
import { ErrorService } from '../../../../_services/error-handler/error.service';
import { ExtFilesService } from '../../../../_services/ext-files/ext-files.service';
import { FileManagerService } from '../../../../_services/file-manager/file-manager.service';
import { LoadingService } from '../../../../_services/loading/loading.service';
import { underIndicator } from '../../../../_services/loading/under-indicator';
import { LoggingService } from '../../../../_services/logging/logging.service';
import { loadedText } from '../../../../_services/texts/texts';
import { NOXUtils } from '../../../../_util/nox-utils';

const NAME = 'DriveLogFormFieldComponent';
const TEXTS = 'COMPONENT.DRIVELOG-FORMFIELD';
const FILE = 'drivelog.pdf';
/**
 * In milliseconds, so two minutes.
 */
const TIMEOUT = 120_000;

/** Brings the signed log from the back end and shows it. */
@Injectable({ providedIn: 'root' })
export class DriveLogDocumentService {
  private readonly download: (extFileId: number) => Promise<boolean | undefined>;

  constructor(
    loading: LoadingService,
    private readonly errors: ErrorService,
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly files: FileManagerService,
    private readonly extFiles: ExtFilesService,
    private readonly actions: ActionInterpreterService,
  ) {
    // The arrow keeps `this` for the fetch. The indicator covers the download alone, so it has
    // ended before the viewer or a warning opens.
    this.download = underIndicator(loading, (id) => this.fetch(id));
  }

  async show(extFileId: number): Promise<void> {
    try {
      const isDownloaded = await this.download(extFileId);
      // Undefined means that there is no outcome to report, unlike false, which stands for a
      // failed download and needs a warning.
      if (isDownloaded === undefined) return;
      if (!isDownloaded) return await this.warn('Could not download ExtFile', 'DOWNLOAD');
      const name = await loadedText(this.translate, `${TEXTS}.PDF-TITLE`);
      // The await keeps a rejection of the viewer inside this try; a bare return of the promise
      // would slip past the catch.
      await this.actions.executeAction(OpenTempFileAction(FILE, 'pdf', name));
    } catch (error) {
      await this.warn('Could not display ExtFile', 'DISPLAY', error);
    }
  }

  private async fetch(extFileId: number): Promise<boolean> {
    // Every document uses the same file name, so the former one is removed first. If that fails,
    // it is logged and the download still starts.
    await this.files
      .deleteTempFile(FILE)
      .catch((error: unknown) => this.logger.warn(NAME, '- the former document stays', error));
    try {
      // A timeout rejects like a network error and lands in the same catch, which needs the await
      // here.
      return await NOXUtils.addTimeoutToPromise(this.extFiles.downloadTempFile(extFileId, FILE), TIMEOUT);
    } catch (error) {
      this.logger.error(NAME, '- the download failed', error);
      return false;
    }
  }

  /**
   * The fixed line goes to the log, while the user gets the translated text, for DOWNLOAD the one
   * under COMPONENT.DRIVELOG-FORMFIELD.ERROR.DOWNLOAD.MESSAGE.
   */
  private async warn(line: string, text: 'DOWNLOAD' | 'DISPLAY', error?: unknown): Promise<void> {
    this.logger.error(NAME, line, error);
    await this.errors.showWarningAlert(await loadedText(this.translate, `${TEXTS}.ERROR.${text}.MESSAGE`));
  }
}
