import { Injectable, Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';

/** With what a modal closed itself. */
export interface ModalAnswer<T> {
  role: string | undefined;
  data: T | undefined;
}

/** Covers the whole app with a component until that closes itself. */
@Injectable({ providedIn: 'root' })
export class BlockingModalService {
  constructor(private readonly modalController: ModalController) {}

  /** Ends when the component is shown; `closed` then tells when it is gone. */
  async open(
    component: Type<unknown>,
    id?: string,
    componentProps?: Record<string, unknown>,
  ): Promise<{ closed: Promise<unknown> }> {
    const modal = await this.modalController.create({
      component,
      componentProps,
      id,
      cssClass: 'fullscreen-modal',
      backdropDismiss: false,
      htmlAttributes: { 'aria-label': 'Kez.app' },
    });
    // Before it is shown: it may close itself at once.
    const closed = modal.onDidDismiss();
    await modal.present();
    return { closed };
  }

  /** Ends when the component has closed the modal, with what it closed it with. */
  async ask<T>(component: Type<unknown>, inputs?: Record<string, unknown>): Promise<ModalAnswer<T>> {
    const { closed } = await this.open(component, undefined, inputs);
    const { role, data } = (await closed) as ModalAnswer<T>;
    return { role, data };
  }
}
