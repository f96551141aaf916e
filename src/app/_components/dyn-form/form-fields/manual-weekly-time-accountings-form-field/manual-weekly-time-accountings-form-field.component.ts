/*
 * Shows the week table of a field, its label and, while the form is open, a search for employees.
 * The state of the view, the translated texts and the job picker reach the table bundled as rules,
 * next to the field itself. An employee selected in the search goes straight to the field's
 * addEmployee, which decides where the new row is placed.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { instantText } from '../../../../_services/texts/texts';
import { FormLabelPipe } from '../../../../_util/form-label.pipe';
import { FormFieldView } from '../../form-field-view';
import { showAccessoryBar } from '../../parts/accessory-bar';
import { FieldLabelComponent } from '../../parts/field-label.component';
import { MomentCells } from '../../rows/moment-cells';
import { EmployeeSearchComponent } from '../employee-rows/employee-search.component';
import { WeekTableComponent } from '../week/week-table.component';
import type { ManualWeeklyTimeAccountingsFormField } from './manual-weekly-time-accountings-form-field';
import { RowJobPicker } from './row-job-picker';
import { WeeklyTimeRules } from './weekly-time-rules';

/**
 * The add label depends on the preview alone and the search on isOpen, so a closed form outside
 * the preview shows the label without the search.
 */
@Component({
  selector: 'app-manual-weekly-time-accountings-form-field',
  template: `
    @let field = formField();
    <app-field-label [label]="label()" [size]="field.labelSize ?? '20'" />
    <app-week-table
      [field]="field"
      [rules]="rules()"
      [formGroup]="formGroup()"
      [isOpen]="isOpen()"
      [isPreview]="isPreview()"
      [showValidationErrors]="showValidationErrors()"
    />
    @if (!isPreview() && field.addButtonLabel) {
      <div>{{ field.addButtonLabel | formLabel }}</div>
    }
    @if (isOpen()) {
      <app-employee-search [field]="field" (selected)="field.addEmployee($event)" />
    }
  `,
  imports: [EmployeeSearchComponent, FieldLabelComponent, FormLabelPipe, WeekTableComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManualWeeklyTimeAccountingsFormFieldComponent extends FormFieldView<ManualWeeklyTimeAccountingsFormField> {
  private readonly translate = inject(TranslateService);
  private readonly moments = inject(MomentCells);
  private readonly jobs = inject(RowJobPicker);

  /**
   * A change of the field, isOpen or isPreview creates new rules; nothing may therefore keep state
   * in them that has to outlive such a change.
   */
  protected readonly rules = computed(() => {
    const field = this.formField();
    const text = (key: string) => instantText(this.translate, `${field.texts}.SELECT-OPTION.${key}`);
    return new WeeklyTimeRules(field, {
      isOpen: this.isOpen(),
      isPreview: this.isPreview(),
      moments: this.moments,
      noChoice: text('NONE'),
      noSelection: text('NO-SELECTION'),
      // Whatever pick returns is dropped, so the table does not wait for the user's choice.
      pickJob: (row, rowField) => void this.jobs.pick(row, rowField),
    });
  });

  constructor() {
    super();
    showAccessoryBar();
  }
}
