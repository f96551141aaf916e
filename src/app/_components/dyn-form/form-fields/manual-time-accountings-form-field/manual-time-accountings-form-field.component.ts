/*
 * Shows rows of working times through the shared employee rows component and publishes which
 * employees occur in them. The ids are collected from the rows and written to the state of the
 * form, where other fields can read them.
 */
import { ChangeDetectionStrategy, Component, computed, effect } from '@angular/core';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { equals } from '../../../../_util/functions/equals';
import { isValueSet } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { EmployeeRowsComponent } from '../employee-rows/employee-rows.component';
import type { ManualTimeAccontingsFormField } from './manual-time-accountings-form-field';

@Component({
  selector: 'app-manual-time-accountings-form-field',
  template: '<app-employee-rows [view]="this" />',
  imports: [EmployeeRowsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ManualTimeAccontingsFormFieldComponent extends FormFieldView<ManualTimeAccontingsFormField> {
  /** Once for each row. Other fields offer only these employees. */
  private readonly employeeIds = computed(
    () =>
      this.formField()
        .rows.map((row) => row.valueAt('empid'))
        .filter((id) => isValueSet(id) && id !== 0)
        .map(Number),
    { equal: equals },
  );

  /**
   * Runs again only when the list of ids differs in content, so editing another cell of a row does
   * not write the state. Rows with 7, 7, 0 and an empty id publish 7, 7.
   */
  constructor() {
    super();
    effect(() => this.dynFormState().set(DynFormStateKeys.AFFECTED_EMP_IDS, this.employeeIds()));
  }
}
