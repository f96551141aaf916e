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

  /** All texts are finished texts. Ends when the alert is presented, not when it is closed. */
  async showAlert(
    title: string,
    subtitle?: string,
    message?: string,
    confirm?: string,
    confirmFunc?: AlertButtonHandler,
    abortFunc?: AlertButtonHandler,
    inputs: AlertInput[] = [],
    backDropDismiss = true,
    confirmCssClass?: string,
    abort?: string,
    additionalButtons: AdditionalAlertButton[] = [],
  ): Promise<void> {
    const defaults = [
      cancelButton(abort || (await loadedText(this.translate, 'COMMON.ALERT.CANCEL')), abortFunc),
      ...confirmButtons(confirm, confirmFunc, confirmCssClass),
    ];
    const additional = additionalButtons.map(({ text, handler }) => ({ text, role: 'confirm', handler }));
    await this.presenter.present({
      header: title,
      subHeader: subtitle,
      message,
      backdropDismiss: backDropDismiss,
      inputs,
      cssClass: 'buttonCss',
      buttons:
        additional.length && (await Device.getInfo()).operatingSystem !== 'android'
          ? [...additional, ...defaults]
          : [...defaults, ...additional],
    });
  }
}
