import { Injectable } from '@angular/core';
import type { AlertOptions } from '@ionic/angular';
import { closingAtOnce } from './alert-buttons';

/** The toolkit's alert. Its code is loaded with the first alert, which keeps it out of the app's first download. */
@Injectable({ providedIn: 'root' })
export class AlertPresenter {
  /** Ends when the alert is presented, not when it is closed. */
  async present(options: AlertOptions): Promise<void> {
    const { AlertController } = await import('@ionic/angular/alert-controller');
    const alert = await new AlertController().create({
      ...options,
      buttons: options.buttons?.map(closingAtOnce),
    });
    await alert.present();
  }
}
