import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { type ExtFile, ExtFileDownloadStatus } from '../../_model/ext-file';
import { messageOf } from '../../_util/functions/error-details';
import { isDownloaded, listOfPdfFormats } from '../../_util/nox-extfile-utils/nox-extfile-utils';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { OpenExtFileAction } from '../../_services/action-interpreter/actions';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ExtFileError } from '../../_services/ext-files/ext-file-error';
import { ExtFilesService } from '../../_services/ext-files/ext-files.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { PreferencesService } from '../../_services/preferences/preferences.service';

type ShowPlan = (plan: ExtFile) => Promise<void>;

/** What a tap on a listed file does. */
@Injectable({ providedIn: 'root' })
export class ExtFileOpener {
  constructor(
    private readonly logger: LoggingService,
    private readonly extFiles: ExtFilesService,
    private readonly preferences: PreferencesService,
    private readonly appParameterService: AppParameterService,
    private readonly actionInterpreter: ActionInterpreterService,
    private readonly navigation: NavController,
  ) {}

  /**
   * Downloads the file, or shows it when the device has it.
   * @param showPlan for a plan that is not to be shown in its own page
   */
  async open(file: ExtFile, showPlan?: ShowPlan): Promise<void> {
    switch (file.downloadStatus) {
      case ExtFileDownloadStatus.NOT_AVAILABLE:
        return;
      case ExtFileDownloadStatus.DOWNLOADING:
      case ExtFileDownloadStatus.DOWNLOADED:
        await this.preferences.markFileAsRead(file.localFileName);
        return this.show(file, showPlan);
      default:
        return this.extFiles.downloadExtFileManual(file);
    }
  }

  async openAsDocument({ id }: ExtFile): Promise<void> {
    await this.actionInterpreter.executeAction(OpenExtFileAction(Number(id.kezId)));
  }

  /** @throws `ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID` */
  async openPlan(file: ExtFile, showPlan: ShowPlan = (plan) => this.openPlanPage(plan)): Promise<void> {
    if (!listOfPdfFormats.includes(file.fileextension ?? '')) {
      this.logger.warn('ExtFileOpener', '- no plan:', file.localFileName, file.fileextension);
      return;
    }
    if (await this.extFiles.checkDownloadedAndUpdate(file)) await showPlan(file);
    // A download that still runs brings the copy.
    else if (file.downloadStatus !== ExtFileDownloadStatus.DOWNLOADING)
      throw new Error(ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID);
  }

  private async openPlanPage({ id }: ExtFile): Promise<void> {
    await this.navigation.navigateForward(`/feature/planmarker/${id.kezId}`);
  }

  private async show(file: ExtFile, showPlan: ShowPlan | undefined): Promise<void> {
    const parameters = this.appParameterService.appParameters$.value;
    const isPlan =
      file.enableplanmarker &&
      (!!showPlan || !parameters?.getBooleanParameter('kezmc.planmarker.defaultopenassimpleview'));
    if (!isPlan) {
      // Some viewers end only when the user closes them.
      if (isDownloaded(file)) void this.openAsDocument(file);
      return;
    }
    try {
      await this.openPlan(file, showPlan);
    } catch (error) {
      // The next tap downloads it again. After any other failure the copy is still good.
      if (messageOf(error) === String(ExtFileError.LOCALFILE_NOT_FOUND_OR_VALID))
        await this.extFiles.deleteExtFileLocally(file);
      throw error;
    }
  }
}
