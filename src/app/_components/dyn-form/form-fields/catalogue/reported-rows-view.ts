/*
 * Decides how a table of reported rows is drawn: which columns, which kind of cell for each and
 * which row actions. In preview it takes the columns with preview widths, shows employees as text
 * and offers no actions; otherwise it takes the cells for input and the action that a concrete
 * view supplies as bin. The picker, the committed choice and new rows share one list of employees.
 */
import { computed, Directive, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { KEZObject } from '../../../../_model/kez-object';
import { instantText } from '../../../../_services/texts/texts';
import { FormFieldView } from '../../form-field-view';
import { choiceCell, Choices, writeCompanions } from '../../rows/choices';
import { ColumnCells, ColumnRules } from '../../rows/column-rules';
import type { RowAction } from '../../rows/table-rules';
import { inputCells } from './catalogue-rows.component';
import type { ReportedRowsFormField } from './reported-rows-form-field';

/** Base of the views of what was used or done. */
@Directive()
export abstract class ReportedRowsView<F extends ReportedRowsFormField> extends FormFieldView<F> {
  protected readonly choices = inject(Choices);
  protected readonly translate = inject(TranslateService);
  protected readonly rules = computed(() => {
    const { columns, previewColumns } = this.formField();
    return this.isPreview()
      ? new ColumnRules(previewColumns, this.readOuts(), [], this.others)
      : new ColumnRules(columns, this.cells(), [this.bin], this.others);
  });
  protected abstract readonly bin: RowAction;
  /** The key of what an empty list of employees says. */
  protected abstract readonly noEmployee: string;
  /** Of the columns that are only shown. */
  protected readonly others: ColumnCells = { kind: 'text' };
  private readonly employees = this.choices.employeesFor(this.dynFormState);

  protected addPicked(object: KEZObject | undefined): void {
    // The first employee goes along only with a picked object. Without an object, or with an empty
    // list, undefined is passed.
    this.formField().addPicked(object, object && this.employees()[0]);
  }

  protected cells(): Record<string, ColumnCells> {
    const selectemployee: ColumnCells = {
      kind: 'choice',
      view: (row, { name }) =>
        choiceCell(this.employees(), row.valueAt(name), {
          none: instantText(this.translate, this.noEmployee),
        }),
      // The label column is found by its type, since a definition may name it freely. Without such
      // a column the name passed on is undefined.
      committed: (row, { name }) => {
        const label = this.formField().columns.find(({ type }) => type === 'hiddenemployeelabel')?.name;
        writeCompanions(row, { value: row.valueAt(name), from: this.employees() }, { label });
      },
    };
    // The later spread wins, so an entry for selectemployee replaces one of that key from
    // inputCells. Once the form is no longer open, that column becomes text.
    return { ...inputCells(this.formField()), ...(this.isOpen() ? { selectemployee } : this.readOuts()) };
  }

  /** What is shown of choices that nobody can change any more. */
  protected readOuts(): Record<string, ColumnCells> {
    return {
      selectemployee: {
        kind: 'text',
        view: (row, { name }) => ({ kind: 'text', text: this.choices.employeeForId(row.valueAt(name)) }),
      },
    };
  }
}
