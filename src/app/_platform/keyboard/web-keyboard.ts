import { NEVER } from 'rxjs';
import type { OnScreenKeyboard } from './on-screen-keyboard';

/** A browser makes room for the keyboard itself and tells nobody. */
export class WebKeyboard implements OnScreenKeyboard {
  readonly isShown$ = NEVER;

  async resizeByToolkit(): Promise<void> {
    return;
  }

  async showAccessoryBar(): Promise<void> {
    return;
  }

  async allowScroll(): Promise<void> {
    return;
  }
}
