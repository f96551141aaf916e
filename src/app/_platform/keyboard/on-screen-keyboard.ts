import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import type { Observable } from 'rxjs';
import { PhoneKeyboard } from './phone-keyboard';
import { WebKeyboard } from './web-keyboard';

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneKeyboard() : new WebKeyboard()),
})
export abstract class OnScreenKeyboard {
  /** From the moment it is about to show until it is about to hide. */
  abstract readonly isShown$: Observable<boolean>;
  /** On iOS: lets the toolkit make room for the keyboard in place of the phone, which shrinks the whole view. */
  abstract resizeByToolkit(active: boolean): Promise<void>;
  /** On iOS: the bar above the keyboard, whose arrows lead from field to field. */
  abstract showAccessoryBar(isVisible: boolean): Promise<void>;
  /** Whether the phone scrolls the whole view to keep the focused field in sight. Not every phone has the choice. */
  abstract allowScroll(allowed: boolean): Promise<void>;
}
