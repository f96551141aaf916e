import { Injectable } from '@angular/core';
import { Device } from '@capacitor/device';
import type { AlertInput } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { AlertButtonHandler, cancelButton, confirmButtons } from './alert-buttons';
import { AlertPresenter } from './alert-presenter';

export interface AdditionalAlertButton {
  text: string;
  handler: AlertButtonHandler;
}

/** All texts are finished texts. */
export interface Alert {
  title: string;
  subtitle?: string | undefined;
  message?: string | undefined;
  /** The button that goes on. There is none without a text and something to do. */
  confirm?: string | undefined;
  onConfirm?: AlertButtonHandler | undefined;
  /** "danger" for what cannot be taken back. */
  confirmCssClass?: string | undefined;
  /** In place of "Cancel". */
  cancel?: string | undefined;
  onCancel?: AlertButtonHandler | undefined;
  inputs?: AlertInput[] | undefined;
  /** Whether a tap beside it closes it; true unless given. */
  backdropDismiss?: boolean | undefined;
  additionalButtons?: AdditionalAlertButton[] | undefined;
}

@Injectable({ providedIn: 'root' })
export class AlertService {
  /** Installed by the action engine. */
  exportLogFn: () => void = () =>
    this.logger.error('AlertService', '- cannot export the log: the action engine is not running yet');

  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly presenter: AlertPresenter,
  ) {}

  /** Ends when the alert is presented, not when it is closed. */
  async show(alert: Alert): Promise<void> {
    const defaults = [
      cancelButton(alert.cancel || (await loadedText(this.translate, 'COMMON.ALERT.CANCEL')), alert.onCancel),
      ...confirmButtons(alert.confirm, alert.onConfirm, alert.confirmCssClass),
    ];
    const additional = (alert.additionalButtons ?? []).map((button) => ({ ...button, role: 'confirm' }));
    await this.presenter.present({
      header: alert.title,
      subHeader: alert.subtitle,
      message: alert.message,
      backdropDismiss: alert.backdropDismiss ?? true,
      inputs: alert.inputs ?? [],
      cssClass: 'buttonCss',
      buttons:
        additional.length && (await Device.getInfo()).operatingSystem !== 'android'
          ? [...additional, ...defaults]
          : [...defaults, ...additional],
    });
  }

  /** As `show`, for callers that give the members by their position. */
  showAlert(
    title: string,
    subtitle?: string,
    message?: string,
    confirm?: string,
    onConfirm?: AlertButtonHandler,
    onCancel?: AlertButtonHandler,
    inputs?: AlertInput[],
    backdropDismiss?: boolean,
    confirmCssClass?: string,
    cancel?: string,
    additionalButtons?: AdditionalAlertButton[],
  ): Promise<void> {
    return this.show({
      title,
      subtitle,
      message,
      confirm,
      onConfirm,
      onCancel,
      inputs,
      backdropDismiss,
      confirmCssClass,
      cancel,
      additionalButtons,
    });
  }
}
