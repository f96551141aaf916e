/*
 * Wraps a number input and keeps its content in `value`, a two-way model. The field's input event
 * goes through `take`, whose result reaches the parent's binding.
 */
import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ClearOnFocusDirective } from '../../_util/clear-on-focus.directive';

/** A number that a wizard's screen asks for; absent while the field is empty. */
@Component({
  selector: 'app-step-number',
  template: `
    <ion-input
      appClearOnFocus
      type="number"
      labelPlacement="stacked"
      [name]="label()"
      [label]="label()"
      [inputmode]="isDecimal() ? 'decimal' : 'numeric'"
      [min]="min()"
      [max]="max()"
      [step]="'1'"
      [disabled]="disabled()"
      [value]="value()"
      (ionInput)="take($event.detail.value)"
    />
  `,
  imports: [ClearOnFocusDirective, IonInput],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StepNumberComponent {
  readonly value = model<number | undefined>();
  /** Finished text. */
  readonly label = input.required<string>();
  /**
   * Chooses between the decimal and the numeric on-screen keyboard and nothing else.
   */
  readonly isDecimal = input(true);
  readonly min = input<number>();
  readonly max = input<number>();
  readonly disabled = input(false);

  protected take(text: string | number | null | undefined): void {
    // `Number('')` and `Number(null)` are 0, so emptiness is tested first: '' gives undefined,
    // while '0' gives 0 and '7' gives 7.
    this.value.set(text === '' || text === null || text === undefined ? undefined : Number(text));
  }
}
