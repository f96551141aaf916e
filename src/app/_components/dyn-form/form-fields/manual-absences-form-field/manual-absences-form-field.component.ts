/*
 * Displays the absences by handing itself to the shared component for employee rows, which reads
 * what it needs from this view. It adds nothing of its own.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormFieldView } from '../../form-field-view';
import { EmployeeRowsComponent } from '../employee-rows/employee-rows.component';
import type { ManualAbsencesFormField } from './manual-absences-form-field';

@Component({
  selector: 'app-manual-absences-form-field',
  template: '<app-employee-rows [view]="this" />',
  imports: [EmployeeRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManualAbsencesFormFieldComponent extends FormFieldView<ManualAbsencesFormField> {}
