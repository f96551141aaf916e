/*
 * Shows the load carriers as a table with one group of rows, all taken from the model. The view
 * itself only decides which column can be typed into, and leaves drawing and error display to the
 * rows component.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { LoadCargoItemsFormField } from './load-cargo-items-form-field';

@Component({
  selector: 'app-load-cargo-items-form-field',
  template: `
    @let field = formField();
    <app-field-label [label]="label()" [size]="field.labelSize" />
    <app-rows
      [rules]="rules()"
      [groups]="[{ rows: field.rows }]"
      [hasHeadings]="field.showHeader"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
    />
  `,
  imports: [FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoadCargoItemsFormFieldComponent extends FormFieldView<LoadCargoItemsFormField> {
  /**
   * Only amtloaded gets an input, for numbers. With isRef there is no rule at all, so the same
   * columns appear without anything to fill in.
   */
  protected readonly rules = computed(() => {
    const { columns, clearOnFocus, isRef } = this.formField();
    return new ColumnRules(columns, isRef ? {} : { amtloaded: { kind: 'number', clearOnFocus } });
  });
}
