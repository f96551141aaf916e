/*
 * Renders the assignable cargo as a table and leaves the table out when the field has no rows at
 * all.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { isValueSet } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { CargoTableComponent } from '../cargo/cargo-table.component';
import type { AssignCargoItemsFormField } from './assign-cargo-items-form-field';

@Component({
  selector: 'app-assign-cargo-items-form-field',
  template: `
    @if (formField().rows.length) {
      <app-cargo-table [view]="this" [rows]="rows()" />
    }
  `,
  imports: [CargoTableComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AssignCargoItemsFormFieldComponent extends FormFieldView<AssignCargoItemsFormField> {
  /** Of another form's only what was entered there. */
  protected readonly rows = computed(() => {
    // One set input is enough: a referenced row with only amtreturn entered stays. The template
    // tests the unfiltered rows, so a reference without entries still renders the table, with an
    // empty list.
    const { rows, isRef, inputs } = this.formField();
    return isRef ? rows.filter((row) => inputs.some((name) => isValueSet(row.valueAt(name)))) : rows;
  });
}
