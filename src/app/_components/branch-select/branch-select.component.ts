import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Branch } from '../../_model/branch';
import type { DataListItem } from '../../_model/data-list-item';
import { BranchesService } from '../../_services/branches/branches.service';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { DataListComponent } from '../data-list/data-list.component';

/** All customer sites, of which the user picks one. */
@Component({
  selector: 'app-branch-select-component',
  template: `<app-data-list
    search
    placeholder="COMPONENTS.BRANCH-SELECT.PLACEHOLDER"
    placeholderTranslate
    [items]="rows()"
    [onClick]="pick"
  />`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BranchSelectComponent {
  readonly branch = output<Branch>();

  private readonly branches = toSignal(inject(BranchesService).branches$, { requireSync: true });
  protected readonly rows = computed(() => {
    const rows = this.branches().map((branch): DataListItem => ({
      id: branch,
      title: branch.displayLabel,
      leftIcon: 'person',
    }));
    return sortedByText(rows, ({ title }) => title);
  });

  protected readonly pick = (branch: unknown): void => {
    if (branch instanceof Branch) this.branch.emit(branch);
  };
}
