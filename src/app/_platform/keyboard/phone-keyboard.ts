/*
 * Turns the keyboard plugin's events into a stream and passes settings on to the plugin. Each
 * subscription to `isShown$` adds two listeners of its own, which stay until it ends.
 */
import { Capacitor } from '@capacitor/core';
import { Keyboard, KeyboardResize } from '@capacitor/keyboard';
import { Observable } from 'rxjs';
import type { OnScreenKeyboard } from './on-screen-keyboard';

export class PhoneKeyboard implements OnScreenKeyboard {
  /**
   * Nothing is emitted on subscribing: a keyboard that is already up goes unnoticed until its next
   * event.
   */
  readonly isShown$ = new Observable<boolean>((subscriber) => {
    const listeners = [
      Keyboard.addListener('keyboardWillShow', () => subscriber.next(true)),
      Keyboard.addListener('keyboardWillHide', () => subscriber.next(false)),
    ];
    // `addListener` gives a promise, so a listener is removed even if the subscriber leaves before
    // its handle has arrived.
    return () => listeners.forEach((listener) => void listener.then(({ remove }) => remove()));
  });

  async resizeByToolkit(active: boolean): Promise<void> {
    if (Capacitor.getPlatform() !== 'ios') return;
    await Keyboard.setResizeMode({ mode: active ? KeyboardResize.Ionic : KeyboardResize.Native });
  }

  async showAccessoryBar(isVisible: boolean): Promise<void> {
    if (Capacitor.getPlatform() === 'ios') await Keyboard.setAccessoryBarVisible({ isVisible });
  }

  allowScroll(allowed: boolean): Promise<void> {
    return Keyboard.setScroll({ isDisabled: !allowed });
  }
}
