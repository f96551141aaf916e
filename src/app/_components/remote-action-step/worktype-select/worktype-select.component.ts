/*
 * Lists the worktypes that `offeredWorktypes` lets through and ends the screen at a tap on one,
 * with no confirm button. The list depends on the loaded worktypes, the shortnames parameter and
 * whether the client state holds a job. A tap runs `choose`, which keeps the worktype and confirms
 * with its label; `getDataValues` then reports its id and label.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import type { Worktype } from '../../../_model/worktype';
import { AppParameterService } from '../../../_services/app-parameter/app-parameter.service';
import { ClientStateService } from '../../../_services/client-state/client-state.service';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { longLabel } from '../../../_services/remote-action-builder/remote-action-label';
import { WorktypesService } from '../../../_services/worktypes/worktypes.service';
import { toText } from '../../../_util/functions/values';
import { DataListComponent } from '../../data-list/data-list.component';
import { RemoteActionStepComponent } from '../remote-action-step.component';
import { offeredWorktypes } from './offered-worktypes';

/** What kind of work the user turns to. */
@Component({
  selector: 'app-worktype-select',
  template: `
    <h2>{{ 'PAGE.REMOTEACTIONBUILDER.WORKTYPE' | translate }}</h2>
    <app-data-list [items]="items()" [onClick]="choose" />
  `,
  styleUrl: '../step-list.css',
  imports: [DataListComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorktypeSelectComponent extends RemoteActionStepComponent {
  /**
   * `requireSync` makes Angular throw if the stream has no value on subscription, so the signal
   * needs no undefined case.
   */
  private readonly worktypes = toSignal(inject(WorktypesService).worktypes$, { requireSync: true });
  /**
   * May be undefined before the first value, hence the `?.` where it is read.
   */
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$);
  private readonly clientState = inject(ClientStateService);
  private selectedWorktype: Worktype | undefined;

  /**
   * The worktype itself serves as the item's `id`, so `choose` gets the whole object back and
   * needs no lookup.
   */
  protected readonly items = computed(() =>
    offeredWorktypes(
      this.worktypes(),
      toText(this.parameters()?.['kezmc.worktypeselect.shortnames']),
      this.clientState.theState.value?.serviceJobId !== undefined,
    ).map((worktype) => ({ id: worktype, title: worktype.label })),
  );

  /**
   * An arrow function, because the list receives it as a plain value; a method handed over that
   * way would lose its `this`.
   */
  protected readonly choose = (id: unknown): void => {
    const worktype = id as Worktype;
    this.logger.log('WorktypeSelectComponent', '- Worktype selected:', worktype.label);
    // Stored before `confirm`, which emits at once.
    this.selectedWorktype = worktype;
    this.confirm([...longLabel(worktype.label), { key: 'pageTitel', value: worktype.label }]);
  };

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    return [
      { key: 'wtid', value: this.selectedWorktype?.id.kezId },
      { key: 'wtlabel', value: this.selectedWorktype?.label },
    ];
  }
}
