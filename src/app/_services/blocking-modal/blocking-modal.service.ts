import { Injectable, Type } from '@angular/core';
import type { ModalOptions } from '@ionic/angular';
import { ModalController } from '@ionic/angular/modal-controller';

type ModalLook = Pick<ModalOptions, 'cssClass' | 'breakpoints' | 'initialBreakpoint' | 'handle'>;

const WHOLE_SCREEN: ModalLook = { cssClass: 'fullscreen-modal' };
/** Neither the page below nor a phone's back button can be used until it ends by itself. */
const BLOCKING: ModalLook = { cssClass: ['fullscreen-modal', 'blocking-modal'] };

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
  ): Promise<{ closed: Promise<unknown> }> {
    const modal = await this.create(component, { ...BLOCKING, ...(id && { id }), componentProps });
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
    componentProps?: Record<string, unknown>,
    look: ModalLook = WHOLE_SCREEN,
  ): Promise<ModalAnswer<T>> {
    if (this.opening.has(component)) return { role: undefined, data: undefined };
    this.opening.add(component);
    let leave: (() => void) | undefined;
    try {
      const modal = await this.create(component, { ...look, componentProps });
      const closed = modal.onDidDismiss<T>();
      // A browser's back button leaves the page that waits for the answer.
      leave = () => void modal.dismiss();
      window.addEventListener('popstate', leave);
      await modal.present();
      this.opening.delete(component);
      const { role, data } = await closed;
      return { role, data };
    } finally {
      this.opening.delete(component);
      if (leave) window.removeEventListener('popstate', leave);
    }
  }

  private create(component: Type<unknown>, options: Partial<ModalOptions>): Promise<HTMLIonModalElement> {
    return this.modalController.create({
      ...options,
      component,
      backdropDismiss: false,
      htmlAttributes: { 'aria-label': 'Kez.app' },
    });
  }
}
