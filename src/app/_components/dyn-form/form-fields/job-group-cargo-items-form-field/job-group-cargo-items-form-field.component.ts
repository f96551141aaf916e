/*
 * Shows the cargo balance with one group for each job of the field. The computed groups pair a
 * job's cargo rows with a heading, and the balance component gets them together with this view.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { toText } from '../../../../_util/functions/values';
import { FormFieldView } from '../../form-field-view';
import { CargoBalanceComponent } from '../cargo/cargo-balance.component';
import type { JobGroupCargoItemsFormField } from './job-group-cargo-items-form-field';

@Component({
  selector: 'app-job-group-cargo-items-form-field',
  template: '<app-cargo-balance [view]="this" [groups]="groups()" />',
  imports: [CargoBalanceComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobGroupCargoItemsFormFieldComponent extends FormFieldView<JobGroupCargoItemsFormField> {
  protected readonly groups = computed(() => {
    const field = this.formField();
    // The heading stays undefined unless the field's flag is set; the rows are passed either way.
    return field.rows.map((job) => ({
      heading: field.showSjobGroupHeader ? toText(job.valueAt('sjob')) : undefined,
      rows: field.rowsOf(job),
    }));
  });
}
