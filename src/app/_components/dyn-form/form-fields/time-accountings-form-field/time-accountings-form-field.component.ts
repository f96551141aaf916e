/*
 * Shows the time accountings as a plain table without inputs of its own. The rows come straight
 * from the field and go to the shared rows component as a single group, while the rules are
 * derived from the field's columns.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { TimeAccountingsFormField } from './time-accountings-form-field';

@Component({
  selector: 'app-time-accountings-form-field',
  template: '<app-rows [rules]="rules()" [groups]="[{ rows: formField().rows }]" />',
  imports: [RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeAccountingsFormFieldComponent extends FormFieldView<TimeAccountingsFormField> {
  protected readonly rules = computed(() => new ColumnRules(this.formField().columns));
}
