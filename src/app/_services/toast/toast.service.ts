import { Injectable } from '@angular/core';

const SHORT_MS = 2000;

/** A line of text that disappears by itself. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  /** Ends when the line is shown. */
  async show(message: string): Promise<void> {
    const { ToastController } = await import('@ionic/angular/toast-controller');
    const toast = await new ToastController().create({ message, duration: SHORT_MS });
    await toast.present();
  }
}
