/*
 * Shows failures to the user as alerts and logs them on the way. A caller brings either a finished
 * text with the error or the result that an error handler gave; both end in one private method,
 * which puts the buttons together and hands the alert to the presenter. Titles, labels and
 * explanations given as translation keys are loaded first, so the alert appears after its texts
 * are there. Running an action and exporting the log are functions installed from outside; until
 * that has happened, a call to them is only logged.
 */
import { Injectable } from '@angular/core';
import type { AlertButton } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { errorDetails, errorSummary, messageOf } from '../../_util/functions/error-details';
import { KEZAction } from '../../_model/kez-action';
import { AlertButtonHandler, cancelButton, confirmButtons } from '../alert/alert-buttons';
import { AlertPresenter } from '../alert/alert-presenter';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { ErrorHandlerResult } from './error-handler-result';
import { explanationOf } from './explained-error-handler';

const NAME = 'ErrorService';

interface AlertAnswers {
  /** Without it, the user can only close the alert. */
  confirmTitle?: string;
  confirmFunc?: AlertButtonHandler;
  cancelText?: string;
  cancelFunc?: AlertButtonHandler;
}

interface ErrorAlert extends AlertAnswers {
  title: string;
  subheader: string;
  message?: string;
  buttons?: AlertButton[];
  showCancel: boolean;
}

@Injectable({ providedIn: 'root' })
export class ErrorService {
  // The action engine installs both; it needs this service itself.
  private executeAction = (action: KEZAction): void =>
    this.logger.error(NAME, '- cannot run', action, ': the action engine is not running yet');
  private exportLog = (): void =>
    this.logger.error(NAME, '- cannot export the log: the action engine is not running yet');

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly presenter: AlertPresenter,
  ) {}

  /** The function starts the action and returns at once. */
  setExecuteActionFunction(executeActionFn: (action: KEZAction) => void): void {
    this.executeAction = executeActionFn;
  }

  setExportLogFunction(exportLogFn: () => void): void {
    this.exportLog = exportLogFn;
  }

  /** `message` is finished text; the error's own message stands below it. */
  async showErrorAlert(
    message: string,
    error?: unknown,
    confirmTitle?: string,
    confirmFunc?: AlertButtonHandler,
    showCancelButton = true,
  ): Promise<void> {
    if (error) this.logger.error(NAME, '-', errorDetails(error));
    await this.showAlert({
      title: await this.text('COMMON.ERROR.TITLE'),
      subheader: message,
      message: await this.detailOf(error),
      confirmTitle,
      confirmFunc,
      buttons: [await this.exportLogButton()],
      showCancel: showCancelButton,
    });
  }

  /**
   * An undefined result ends here without a trace; an empty one is logged and shows nothing.
   */
  async showErrorHandlerResult(result: ErrorHandlerResult | undefined): Promise<void> {
    if (!result) return;
    this.logger.error(NAME, '- showErrorHandlerResult', result);
    if (result.action) this.executeAction(result.action);
    const alert = result.alert;
    if (!alert) return;
    // Only an explicit false in messageTranslate skips the lookup; when it is left out, message is
    // taken for a key. An empty cancel text counts as none and leaves the cancel button out.
    await this.showAlert({
      title: await this.text(alert.title),
      subheader: await this.text(alert.subtitle),
      message: alert.messageTranslate === false ? alert.message : await this.text(alert.message),
      confirmTitle: alert.confirm && (await this.text(alert.confirm)),
      confirmFunc: this.followUp(alert.confirmAction, alert.confirmFunc),
      buttons: alert.showExportLog ? [await this.exportLogButton()] : [],
      showCancel: !!alert.cancel,
      cancelText: alert.cancel && (await this.text(alert.cancel)),
      cancelFunc: this.followUp(alert.cancelAction, alert.cancelFunc),
    });
  }

  /** `message` is finished text; the error's own message stands below it. */
  async showWarningAlert(message: string, error?: unknown, answers: AlertAnswers = {}): Promise<void> {
    if (error) this.logger.warn(NAME, '-', errorSummary(error));
    // Without answers the user gets the cancel button alone, with the default label.
    await this.showAlert({
      title: await this.text('COMMON.ERROR.WARNING'),
      subheader: message,
      message: await this.detailOf(error),
      showCancel: true,
      ...answers,
    });
  }

  private async showAlert(alert: ErrorAlert): Promise<void> {
    // The default label is loaded only when a cancel button is wanted and brings no text of its
    // own.
    const cancel = alert.showCancel
      ? [cancelButton(alert.cancelText || (await this.text('COMMON.ERROR.CANCEL')), alert.cancelFunc)]
      : [];
    this.logger.log(NAME, 'Present AlertControl');
    // The buttons stand in the order cancel, extra ones, confirm.
    await this.presenter.present({
      header: alert.title,
      subHeader: alert.subheader,
      message: alert.message,
      buttons: [
        ...cancel,
        ...(alert.buttons ?? []),
        ...confirmButtons(alert.confirmTitle, alert.confirmFunc),
      ],
    });
  }

  /**
   * The arrow function reads executeAction at the tap, not when the alert is built. An alert shown
   * before the action engine is installed can therefore still start its action if the tap comes
   * later.
   */
  private followUp(action: KEZAction | undefined, run: (() => void) | undefined): (() => void) | undefined {
    return action ? () => this.executeAction(action) : run;
  }

  /**
   * A cause that explanationOf knows is told in the app's own words, and the raw message is
   * dropped; for other errors the raw message is shown untranslated.
   */
  private async detailOf(error: unknown): Promise<string | undefined> {
    const texts = explanationOf(error);
    return texts ? this.text(`${texts}.MESSAGE`) : messageOf(error);
  }

  /**
   * Here, too, the handler reads exportLog at the tap, so a function installed in the meantime is
   * used.
   */
  private async exportLogButton(): Promise<AlertButton> {
    return { text: await this.text('COMMON.ERROR.EXPORT-LOG'), handler: () => this.exportLog() };
  }

  private text(key: string): Promise<string> {
    return loadedText(this.translate, key);
  }
}
