/*
 * Displays a report of working times, with group rows set apart from the rows within them, and
 * formats its sums. The column rules ask the model which rows are groups, so the view does not
 * work that out from the values. Sums and the amounts to be entered are treated by the type given
 * in the form's attributes, with anything unknown taken as a span of time when a sum is formatted.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { FieldNumberComponent } from '../../parts/field-number.component';
import { ColumnRules } from '../../rows/column-rules';
import { RowsComponent } from '../../rows/rows.component';
import type { WtdTimeAccListFormField } from './wtd-time-acc-list-form-field';

class ReportRules extends ColumnRules {
  constructor(private readonly field: WtdTimeAccListFormField) {
    super(field.columns);
  }

  /**
   * Group rows borrow the look of a sum row; all others have none.
   */
  look(row: ControlGroup): 'sum' | '' {
    return this.field.isGroupEntry(row) ? 'sum' : '';
  }
}

@Component({
  selector: 'app-wtd-time-acc-list-form-field',
  templateUrl: './wtd-time-acc-list-form-field.component.html',
  styles: `
    dl {
      display: grid;
      grid-template-columns: 1fr auto;
      gap: var(--app-space-1) var(--app-space-2);
      margin: var(--app-space-2) 0;
    }

    dt {
      font-weight: 600;
    }

    dd {
      margin: 0;
      text-align: right;
    }

    app-field-number {
      text-align: right;
    }
  `,
  imports: [FieldNumberComponent, FormLabelPipe, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WtdTimeAccListFormFieldComponent extends FormFieldView<WtdTimeAccListFormField> {
  protected readonly rules = computed(() => new ReportRules(this.formField()));

  constructor() {
    super();
    showAccessoryBar();
  }

  /** Without either an iPhone offers a comma and a minus, too. */
  protected keyboardFor(type: string): 'numeric' | 'decimal' | undefined {
    if (type === 'number') return 'numeric';
    return type === 'decimal' ? 'decimal' : undefined;
  }

  /**
   * With 8.5 a "number" gives 8.5, a "decimal" 8,50 and every other type the span 08:30.
   */
  protected formatSumFieldByType(value: number, type: string): string {
    if (type === 'number') return String(value);
    return type === 'decimal' ? value.toFixed(2).replace('.', ',') : this.formField().numberToTimespan(value);
  }
}
