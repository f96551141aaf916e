import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ExtFile } from '../../../_model/ext-file';
import type { Pin } from '../../../_model/pin';

/** Tells what is known of a pin. It is open while there is one. */
@Component({
  selector: 'app-pin-sheet',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PinSheetComponent {
  readonly pin = input<Pin>();
  readonly plan = input<ExtFile>();
  /** Lets the user choose the pin for whoever opened the plan. */
  readonly isModal = input(false);
  /** Without a choice. */
  readonly closed = output();
  readonly selected = output();
}
