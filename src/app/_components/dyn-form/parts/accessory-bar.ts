import { DestroyRef, inject, Injectable } from '@angular/core';
import { OnScreenKeyboard } from '../../../_platform/keyboard/on-screen-keyboard';
import { LoggingService } from '../../../_services/logging/logging.service';

@Injectable({ providedIn: 'root' })
class AccessoryBar {
  private readonly keyboard = inject(OnScreenKeyboard);
  private readonly logger = inject(LoggingService);
  private users = 0;

  change(difference: 1 | -1): void {
    const wasShown = this.users > 0;
    this.users += difference;
    const isShown = this.users > 0;
    if (isShown !== wasShown)
      this.keyboard
        .showAccessoryBar(isShown)
        .catch((error: unknown) => this.logger.warn('AccessoryBar', '- no bar at the keyboard', error));
  }
}

/** Called in a constructor: iPhones show the keyboard's bar, which leads from cell to cell, as long as the view exists. */
export function showAccessoryBar(): void {
  const bar = inject(AccessoryBar);
  bar.change(1);
  inject(DestroyRef).onDestroy(() => bar.change(-1));
}
