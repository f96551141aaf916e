import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import type { Control } from '../../../_services/form-engine/controls/control';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { NumberValueDirective } from '../rows/number-value.directive';
import { FieldLabelComponent } from './field-label.component';

/** A number that a field holds beside others. Those in rows are cells. */
@Component({
  selector: 'app-field-number',
  template: `
    <ion-input
      type="number"
      labelPlacement="stacked"
      [inputmode]="keyboard()"
      [placeholder]="(placeholder() | formLabel) ?? ''"
      [appNumber]="control()"
      [readonly]="!isOpen()"
      (ionInput)="changed.emit()"
      (ionBlur)="left.emit()"
    >
      <app-field-label slot="label" [label]="label()" [size]="labelSize()" [isInvalid]="isInvalid()" />
    </ion-input>
  `,
  styles: ':host { display: block; }',
  imports: [FieldLabelComponent, FormLabelPipe, IonInput, NumberValueDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldNumberComponent {
  readonly control = input.required<Control | undefined>();
  readonly label = input<string>();
  /** In pixels. */
  readonly labelSize = input<string>();
  readonly placeholder = input<string>();
  readonly keyboard = input<'numeric' | 'decimal' | undefined>('numeric');
  readonly isOpen = input.required<boolean>();
  readonly isInvalid = input(false);
  /** With each key: what is calculated from it is stored with it, wherever the user is interrupted. */
  readonly changed = output();
  /** Also without a change. */
  readonly left = output();
}
