/*
 * Shows the rows of `BranchItemsService` in a searchable list and emits the tapped one as
 * `branch`.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { Branch } from '../../_model/branch';
import { BranchItemsService } from '../../_services/branches/branch-items.service';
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

  protected readonly rows = inject(BranchItemsService).toPick;

  /**
   * An arrow field keeps `this` when the list calls it as a bare function. The list passes the
   * row's id untyped, so an id that is no `Branch` instance is dropped silently.
   */
  protected readonly pick = (branch: unknown): void => {
    if (branch instanceof Branch) this.branch.emit(branch);
  };
}
