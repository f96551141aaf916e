import { computed, inject, Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { DataListItem } from '../../_model/data-list-item';
import { compareCodes } from '../../_util/functions/compare-codes';
import { sortedByText } from '../../_util/functions/sorted-by-text';
import { BranchesService } from './branches.service';

/**
 * The rows of the lists of all branches. They outlast the screens: making and sorting thousands takes longer than all
 * else that a list does to open.
 */
@Injectable({ providedIn: 'root' })
export class BranchItemsService {
  private readonly branches = toSignal(inject(BranchesService).branches$, {
    requireSync: true,
    // A list that was changed in place is published again.
    equal: () => false,
  });
  private readonly titles = computed(() =>
    this.branches().map((branch) => ({ id: branch, title: branch.displayLabel })),
  );

  readonly toPick = computed((): readonly DataListItem[] =>
    sortedByText(this.titles(), ({ title }) => title).map(({ id, title }) => ({
      id,
      title,
      leftIcon: 'person',
    })),
  );
  readonly toNavigate = computed((): readonly DataListItem[] =>
    this.titles()
      .map(({ id, title }) => ({ id, title, rightIcon: 'navigate' }))
      .sort((a, b) => compareCodes(a.title, b.title)),
  );
}
