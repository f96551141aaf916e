/*
 * Shows the figure of a sum field in an input that cannot be edited. The value of the control is
 * turned into an amount and then formatted with at least one digit before the separator and
 * exactly two after it.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { FormLabelPipe } from '../../../../../_util/form-label.pipe';
import { toAmount } from '../../../../../_util/functions/to-amount';
import { FormFieldView } from '../../../form-field-view';
import type { SumFormField } from './sum-form-field';

@Component({
  selector: 'app-sum-form-field',
  template: `
    <ion-input
      readonly
      labelPlacement="stacked"
      [label]="(label() | formLabel) ?? ''"
      [value]="sum() | number: '1.2-2'"
    >
      <span slot="end">{{ 'COMPONENT.PAYMENTFORMFIELD-FORM-FIELD.EUR' | translate }}</span>
    </ion-input>
  `,
  styles: `
    ion-input {
      text-align: right;
    }
  `,
  imports: [DecimalPipe, FormLabelPipe, IonInput, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SumFormFieldComponent extends FormFieldView<SumFormField> {
  /**
   * A stored 42.5 appears as 42.50 or 42,50, depending on the locale; without an amount the input
   * stays empty.
   */
  protected readonly sum = computed(() => toAmount(this.control()?.value));
}
