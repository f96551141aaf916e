/*
 * Shows a table field with its rows, an optional footer and the means to add and delete rows. The
 * rows to be shown go into groups, with the footer in a group of its own, and the rules describe
 * cells and actions to the table. The component holds no rows itself: additions and deletions go
 * to the field, and the computed values follow from it.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { isValueSet } from '../../../../_util/functions/values';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { AddRowButtonComponent } from '../../parts/add-row-button.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { injectRowDeletion } from '../../rows/row-deletion';
import { CellStyleDirective } from '../../rows/cell-style.directive';
import { RowsComponent } from '../../rows/rows.component';
import type { RowGroup } from '../../rows/table-rules';
import { TableFieldRules } from './table-field-rules';
import { TableFormField } from './table-form-field';

const QUESTION = 'COMPONENT.TABLE-FORM-FIELD.DELETE-ENTRY';

@Component({
  selector: 'app-table-form-field',
  templateUrl: './table-form-field.component.html',
  styles: `
    .caption {
      margin-bottom: var(--app-space-2);
      font-weight: 600;
    }
  `,
  imports: [AddRowButtonComponent, CellStyleDirective, FieldLabelComponent, FormLabelPipe, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TableFormFieldComponent extends FormFieldView<TableFormField> {
  /**
   * Asks the whole table, cells included. The control of the field itself only stands for whether
   * there are rows.
   */
  protected override readonly isInvalid = computed(
    () => this.showValidationErrors() && !this.formField().tableControl.valid(),
  );
  protected readonly rows = computed(() => {
    const { rows } = this.formField();
    return this.isPreview() ? rows.filter((row) => this.showPreviewRow(row)) : rows;
  });
  protected readonly groups = computed((): RowGroup[] => {
    const { columns, footerGroup } = this.formField();
    // A column without a footer definition has a label without text there. The footer is left out
    // when all columns are like that; one sum or one label text brings it in.
    const hasFooter = columns.some(({ footer }) => footer.type !== 'label' || footer.label);
    return [{ rows: this.rows() }, ...(hasFooter ? [{ rows: [footerGroup] }] : [])];
  });
  protected readonly rules = computed(() => {
    const field = this.formField();
    const bin = {
      ...this.bin,
      // With a minimum of 1, a single row has no bin, but as soon as there are two, both have one.
      // The footer is shown as a row too and must not be deleted.
      isOffered: (row: ControlGroup) =>
        row !== field.footerGroup && field.rows.length > (field.rowTemplate?.minElements ?? 0),
    };
    return new TableFieldRules(field, field.rowTemplate ? [bin] : [], this.isPreview());
  });
  protected readonly canNotAdd = computed(() => {
    const { rows, rowTemplate } = this.formField();
    return this.isReadOnly() || !rowTemplate || rows.length >= rowTemplate.maxElements;
  });

  /**
   * May stand below `rules`, which reads it only when the computed value is first asked for, after
   * the fields are initialised.
   */
  private readonly bin = injectRowDeletion()({
    title: `${QUESTION}.TITLE`,
    message: `${QUESTION}.MESSAGE`,
    // Looks up the index at the moment of deletion, as the place of the row may have changed since
    // the table was drawn.
    remove: (row) => this.formField().deleteRow(this.formField().rows.indexOf(row)),
  });

  constructor() {
    super();
    showAccessoryBar();
  }

  /**
   * Without columns that are required for the preview each row is shown, because `every` is true
   * for conditions that never apply.
   */
  private showPreviewRow(row: ControlGroup): boolean {
    return this.formField().columns.every(
      ({ name, requiredForPreview }) => !requiredForPreview || isValueSet(row.valueAt(name)),
    );
  }
}
