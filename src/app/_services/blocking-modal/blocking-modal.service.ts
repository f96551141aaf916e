import { Injectable, Type } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';

type ModalLook = Pick<ModalOptions, 'cssClass' | 'breakpoints' | 'initialBreakpoint' | 'handle'>;

/** With what a modal closed itself. */
export interface ModalAnswer<T> {
  role: string | undefined;
  data: T | undefined;
}

/** Covers the app with a component until that closes itself: the whole screen, unless it is given another look. */
@Injectable({ providedIn: 'root' })
export class BlockingModalService {
  private readonly opening = new Set<Type<unknown>>();

  constructor(private readonly modalController: ModalController) {}

  /** Ends when the component is shown; `closed` then tells when it is gone. */
  async open(
    component: Type<unknown>,
    id?: string,
    componentProps?: Record<string, unknown>,
    look: ModalLook = { cssClass: 'fullscreen-modal' },
  ): Promise<{ closed: Promise<unknown> }> {
    const modal = await this.modalController.create({
      component,
      componentProps,
      ...(id && { id }),
      ...look,
      backdropDismiss: false,
      htmlAttributes: { 'aria-label': 'Kez.app' },
    });
    // Before it is shown: it may close itself at once.
    const closed = modal.onDidDismiss();
    await modal.present();
    return { closed };
  }

  /**
   * Ends when the component has closed the modal, with what it closed it with. A second tap while the modal is still on
   * its way opens no other one: it has no answer.
   */
  async ask<T>(
    component: Type<unknown>,
    inputs?: Record<string, unknown>,
    look?: ModalLook,
  ): Promise<ModalAnswer<T>> {
    if (this.opening.has(component)) return { role: undefined, data: undefined };
    this.opening.add(component);
    const { closed } = await this.open(component, undefined, inputs, look).finally(() =>
      this.opening.delete(component),
    );
    const { role, data } = (await closed) as ModalAnswer<T>;
    return { role, data };
  }
}
