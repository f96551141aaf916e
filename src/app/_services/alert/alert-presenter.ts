import { Injectable } from '@angular/core';
import type { AlertOptions } from '@ionic/angular';
import { closingAtOnce } from './alert-buttons';

/** The toolkit's alert. Its code is loaded with the first alert, which keeps it out of the app's first download. */
@Injectable({ providedIn: 'root' })
export class AlertPresenter {
  /** Ends when the alert is presented, not when it is closed. */
  async present(options: AlertOptions): Promise<void> {
    await this.open(options);
  }

  /** Ends when the alert is closed, and gives what was chosen in it. */
  async ask(options: AlertOptions): Promise<unknown> {
    const alert = await this.open(options);
    const { data } = await alert.onDidDismiss<{ values?: unknown } | undefined>();
    return data?.values;
  }

  private async open(options: AlertOptions): Promise<HTMLIonAlertElement> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alert = await new AlertController().create({
      ...options,
      buttons: options.buttons?.map(closingAtOnce),
    });
    await alert.present();
    return alert;
  }
}
