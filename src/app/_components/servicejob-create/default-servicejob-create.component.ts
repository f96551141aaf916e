/*
 * Shows the job form with the fields and the order that the server's mask 'servicejobcreate' asks
 * for. The entered job is a two-way model that runs from the parent through to the field list.
 * Each commit reports whether the name is set, and a press on the branch field is handed up to the
 * parent.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MaskDefinitionService } from '../../_services/mask-definition/mask-definition.service';
import { isValueSet } from '../../_util/functions/values';
import { ALL_FIELDS, type EnteredServicejob } from './job-fields';
import { JobFieldsComponent } from './job-fields.component';

/** The server says which fields there are, and in which order. */
@Component({
  selector: 'app-default-servicejob-create',
  template: `<app-job-fields
    [fields]="fields()"
    [(dto)]="dto"
    (committed)="updateValidity()"
    (openBranchSelect)="openBranchSelect.emit()"
  />`,
  imports: [JobFieldsComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefaultServicejobCreateComponent {
  readonly dto = model.required<EnteredServicejob>();
  readonly openBranchSelect = output<void>();
  readonly validChanged = output<boolean>();

  private readonly masks = toSignal(inject(MaskDefinitionService).maskDefinitions$);
  /**
   * Until the masks arrive, the full list is shown in its own order.
   */
  protected readonly fields = computed(
    () => this.masks()?.arrange('servicejobcreate', ALL_FIELDS) ?? ALL_FIELDS,
  );

  protected updateValidity(): void {
    this.validChanged.emit(isValueSet(this.dto().name));
  }
}
