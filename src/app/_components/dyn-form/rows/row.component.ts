/*
 * Decides which lines a row consists of and whether they are drawn at all. The row's own line uses
 * the layout that the parent hands in, while the lines below it are laid out here, each by its own
 * rules. A row that is neither near the screen nor always drawn has no look, and its host holds a
 * height in its place.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject, input } from '@angular/core';

import { TranslatePipe } from '@ngx-translate/core';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { toText } from '../../../_util/functions/values';
import { KezIcon } from '../../kez-icon/kez-icon.component';
import { CellComponent } from './cell.component';
import { CellStyleDirective } from './cell-style.directive';
import { NearScreen } from './near-screen';
import { layOut, Space, TableLayout } from './table-layout';
import type { TableRules } from './table-rules';

interface Line {
  rules: TableRules;
  layout: TableLayout;
  isBelow: boolean;
}

/** A row with the lines below it. A component of its own, so that a key typed in one row leaves the others alone. */
@Component({
  selector: 'app-row',
  templateUrl: './row.component.html',
  styleUrl: './row.component.css',
  imports: [CellComponent, CellStyleDirective, KezIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class]': 'look()',
    '[class.drawn]': 'isDrawn()',
    '[style.height.px]': 'isDrawn() ? undefined : near.height()',
  },
})
export class RowComponent {
  readonly row = input.required<ControlGroup>();
  readonly rules = input.required<TableRules>();
  readonly layout = input.required<TableLayout>();
  readonly space = input.required<Space>();
  readonly isOpen = input(false);
  readonly showValidationErrors = input(false);
  /** Also far from the screen. */
  readonly isAlwaysDrawn = input(false);

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly near = inject(NearScreen).watch(this.element);
  protected readonly isDrawn = computed(() => this.isAlwaysDrawn() || this.near.isNear());
  /**
   * While the row is not drawn, `look` of the rules is not called, so what it would read cannot
   * cause work here.
   */
  protected readonly look = computed(() => (this.isDrawn() ? (this.rules().look?.(this.row()) ?? '') : ''));
  protected readonly lines = computed((): Line[] => {
    const row = this.row();
    const rules = this.rules();
    // Without an answer, a line only has hints for those who can still give one.
    const hasContent = ({ columns }: TableRules) =>
      this.isOpen() || columns.some(({ name }) => toText(row.valueAt(name)) !== '');
    // In an open form each line stays. Otherwise one filled column is enough to keep a line with
    // all its columns, and a line whose texts are all empty goes.
    const below = (rules.below?.(row) ?? []).filter(hasContent).map((each) => ({
      rules: each,
      layout: layOut(each, [row], this.space(), { isOpen: this.isOpen(), isBelow: true }),
      isBelow: true,
    }));
    // Rules without `isShown` show the row. If it is hidden, the lines below it remain, which may
    // be none.
    const isShown = rules.isShown?.(row) ?? true;
    return isShown ? [{ rules, layout: this.layout(), isBelow: false }, ...below] : below;
  });

  draw(): void {
    // `RowsComponent.reveal` calls this before it scrolls, because cells of a row that is not
    // drawn cannot be found.
    this.near.draw();
  }
}
