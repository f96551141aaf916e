import { Injectable } from '@angular/core';

const DURATIONS_MS = { short: 2000, long: 3500 };

/** A line of text that disappears by itself. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  /** Ends when the line is shown. */
  async show(message: string, duration: keyof typeof DURATIONS_MS = 'short'): Promise<void> {
    const { ToastController } = await import('@ionic/angular/toast-controller');
    const toast = await new ToastController().create({ message, duration: DURATIONS_MS[duration] });
    await toast.present();
  }
}
