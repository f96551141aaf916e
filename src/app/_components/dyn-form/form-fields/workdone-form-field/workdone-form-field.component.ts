/*
 * Shows the rows of a workdone field as a label, a list without headings and, while the form is
 * open, a button that adds a row. The column rules decide how each row looks: inputs and a
 * deletion button for editing, plain text for the summary. Rows are added and removed by the
 * model, so the view holds no row data of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { fixedColumns } from '../../../../_services/form-engine/column';
import { instantText } from '../../../../_services/texts/texts';
import { toText } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { AddRowButtonComponent } from '../../parts/add-row-button.component';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { ColumnRules } from '../../rows/column-rules';
import { injectRowDeletion } from '../../rows/row-deletion';
import { RowsComponent } from '../../rows/rows.component';
import type { WorkdoneFormField } from './workdone-form-field';

const TEXTS = 'COMPONENT.WORKDONE-FORM-FIELD';

@Component({
  selector: 'app-workdone-form-field',
  template: `
    <app-field-label [label]="label()" [size]="formField().labelSize" />
    <app-rows
      [rules]="rules()"
      [groups]="[{ rows: formField().rows }]"
      [hasHeadings]="false"
      [isOpen]="isOpen()"
      [showValidationErrors]="showValidationErrors()"
    />
    @if (isOpen()) {
      <app-add-row-button (added)="formField().add()" />
    }
  `,
  imports: [AddRowButtonComponent, FieldLabelComponent, RowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkdoneFormFieldComponent extends FormFieldView<WorkdoneFormField> {
  /**
   * Computed on first read, after construction, so it may use the translate service and the bin
   * initialised further down.
   */
  protected readonly rules = computed(() => {
    const hours = instantText(this.translate, `${TEXTS}.HOURS`);
    const columns = fixedColumns([
      ['workdone', 'words', instantText(this.translate, `${TEXTS}.POSITION`), 'left'],
      ['amount', 'hours', hours, 'right'],
    ]);
    // The summary gets plain text with the unit after the hours, and no bin, so nothing there can
    // be changed.
    return this.isPreview()
      ? new ColumnRules(columns, { hours: { kind: 'text', unit: hours } })
      : new ColumnRules(
          columns,
          { words: { kind: 'words' }, hours: { kind: 'words', keyboard: 'decimal' } },
          [this.bin],
        );
  });

  private readonly translate = inject(TranslateService);
  /**
   * Removal goes through the model, which empties the last row instead of taking it away.
   */
  private readonly bin = injectRowDeletion()({
    title: 'COMPONENT.WORK-DONE.DELETE-ENTRY.TITLE',
    message: 'COMPONENT.WORK-DONE-FORM-FIELD.DELETE-ENTRY.MESSAGE',
    describe: (row) => ` "${toText(row.valueAt('workdone'))}"`,
    remove: (row) => this.formField().remove(row),
  });

  constructor() {
    super();
    showAccessoryBar();
  }
}
