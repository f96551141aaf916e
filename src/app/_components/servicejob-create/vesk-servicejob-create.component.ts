/*
 * Shows the fixed address fields and derives the job's name from them. On each commit the name is
 * rebuilt from the whole address, written back into the shared job and so shown in the read-only
 * name field. The form counts as valid while that name is set.
 */
import { ChangeDetectionStrategy, Component, model, output } from '@angular/core';
import { isValueSet } from '../../_util/functions/values';
import { nameFromAddress } from './name-from-address';
import { ADDRESS_FIELDS, type EnteredServicejob } from './job-fields';
import { JobFieldsComponent } from './job-fields.component';

/** Jobs are called by their address. */
@Component({
  selector: 'app-vesk-servicejob-create',
  template: `<app-job-fields [fields]="fields" [(dto)]="dto" (committed)="updateName()" />`,
  imports: [JobFieldsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VESKServicejobCreateComponent {
  readonly dto = model.required<EnteredServicejob>();
  readonly validChanged = output<boolean>();

  protected readonly fields = ADDRESS_FIELDS;

  protected updateName(): void {
    const name = nameFromAddress(this.dto());
    this.dto.update((dto) => ({ ...dto, name }));
    this.validChanged.emit(isValueSet(name));
  }
}
