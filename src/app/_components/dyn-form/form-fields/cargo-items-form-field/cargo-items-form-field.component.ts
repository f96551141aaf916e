/*
 * Shows the rows of a cargo items field as one group without a heading, and passes itself to the
 * shared balance view, which reads the field and its open state from here.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { CargoBalanceComponent } from '../cargo/cargo-balance.component';
import type { CargoItemsFormField } from './cargo-items-form-field';

@Component({
  selector: 'app-cargo-items-form-field',
  template: '<app-cargo-balance [view]="this" [groups]="groups()" />',
  imports: [CargoBalanceComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CargoItemsFormFieldComponent extends FormFieldView<CargoItemsFormField> {
  protected readonly groups = computed(() => {
    const { rows } = this.formField();
    // Without rows there is no group at all, not an empty one.
    return rows.length ? [{ rows }] : [];
  });
}
