/*
 * Lays out the rows of all groups as one table and brings single rows into sight. The measured
 * space, the state of the form's tables and the lengths of the numbers flow into `layout`, whose
 * results reach the style sheet as variables on the host. Where `FormTables` is provided, the
 * table registers there with a callback that reveals its first invalid row. Revealing goes in
 * steps, each of which has to be rendered before the next can find its elements.
 */
import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  viewChild,
  viewChildren,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { KezIcon } from '../../kez-icon/kez-icon.component';
import { CellStyleDirective } from './cell-style.directive';
import { FormTables } from './form-tables';
import { NearScreen } from './near-screen';
import { RowComponent } from './row.component';
import { SidewaysDirective } from './sideways.directive';
import { digitsOf, layOut } from './table-layout';
import type { RowGroup, TableRules } from './table-rules';
import { injectTableSpace } from './table-space';

/** The rows of a field. Those far from the screen are not drawn: `reveal` brings one into sight. */
@Component({
  selector: 'app-rows',
  templateUrl: './rows.component.html',
  styleUrl: './rows.component.css',
  imports: [CellStyleDirective, FormLabelPipe, KezIcon, NgTemplateOutlet, RowComponent],
  providers: [NearScreen],
  hostDirectives: [SidewaysDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'table',
    appSideways: '',
    '[class.invalid]': 'isInvalid()',
    '[class.stacked]': 'layout().isStacked',
    '[style.--table-tracks]': 'layout().tracks',
    '[style.--table-width.px]': 'layout().width',
    '[style.--row-height.px]': 'rowHeight()',
    '[style.--headings-height.px]': 'headingsHeight()',
    '[style.--stuck-height.px]': 'stuckHeight()',
    '[style.--box-width.px]': 'layout().boxWidth',
    '[style.--name-width.px]': 'layout().nameWidth',
  },
})
export class RowsComponent {
  readonly rules = input.required<TableRules>();
  readonly groups = input.required<readonly RowGroup[]>();
  /** Whether the user may change anything: not in a finished form, the summary and for values of another form. */
  readonly isOpen = input(false);
  readonly showValidationErrors = input(false);
  readonly hasHeadings = input(true);

  /**
   * Without it, the table counts as not whole and registers nowhere.
   */
  private readonly form = inject(FormTables, { optional: true });
  private readonly headings = viewChild<ElementRef<HTMLElement>>('headings');
  /**
   * Has to stand after `headings`, as fields are set in order and this one is given the query.
   */
  private readonly room = injectTableSpace(this.headings);
  protected readonly space = this.room.space;
  protected readonly headingsHeight = this.room.headingsHeight;
  protected readonly stuckHeight = this.room.stuckHeight;
  protected readonly rowHeight = this.room.rowHeight;
  protected readonly isWhole = computed(() => this.form?.areWhole() ?? false);
  private readonly digits = computed(() => digitsOf(this.rules(), this.rows()));
  protected readonly layout = computed(() =>
    layOut(
      this.rules(),
      this.rows(),
      { ...this.space(), isEndless: this.isWhole() },
      { isOpen: this.isOpen(), digits: this.digits() },
    ),
  );
  /**
   * `digits` and `layout` above may read this, since a computed runs only when it is read, not
   * when its field is set.
   */
  protected readonly rows = computed(() => this.groups().flatMap(({ rows }) => rows));
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.rows().some((row) => !row.valid()),
  );

  private readonly placedRows = viewChildren(RowComponent);
  private readonly sideways = inject(SidewaysDirective);
  private readonly injector = inject(Injector);

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    this.form?.add(nativeElement, () => this.revealFault());
    // Joined into a string because computed values are compared: lengths 3 and 5 give `3,5` again
    // while no length changes, and the effect below stays quiet. A new array would differ each
    // time.
    const lengths = computed(() => [...this.digits().values()].map((length) => length()).join());
    afterRenderEffect(() => {
      // A long number widens its column, also while it is typed. Not by the widths: who turns the phone may look elsewhere.
      lengths();
      // Looks only inside this table. Without focus there the query gives null, which `bringOut`
      // ignores.
      this.sideways.bringOut(nativeElement.querySelector(':focus'));
    });
  }

  /** Brings a row into sight, and of its cells the first that lacks something. */
  async reveal(row: ControlGroup): Promise<void> {
    // Rows are found by identity, so the caller must pass the very group that the table was given,
    // not a copy. A group without `isFolded` cannot be folded and is left as it is.
    this.groups()
      .find(({ rows }) => rows.includes(row))
      ?.isFolded?.set(false);
    // The row components of a group that was just unfolded exist only after this rendering.
    await this.drawn();
    const found = this.placedRows().find((each) => each.row() === row);
    // A row that is not in this table ends the search quietly.
    if (!found) return;
    found.draw();
    // A second wait, now for the cells: before it, `.invalid` would find nothing in a row that was
    // far from the screen.
    await this.drawn();
    found.element.scrollIntoView({ block: 'center' });
    this.sideways.bringOut(found.element.querySelector('.invalid'));
  }

  /** Browsers keep "open/returned" on one line, for which the layout leaves no room. */
  protected breakable(heading: string | undefined): string | undefined {
    // The zero-width space takes no room but lets the line break after the slash.
    return heading?.replaceAll('/', '/\u200b');
  }

  private async revealFault(): Promise<void> {
    // The first in the order of the groups, folded ones included.
    const row = this.rows().find((each) => !each.valid());
    if (row) await this.reveal(row);
  }

  private drawn(): Promise<void> {
    // The injector is passed because this runs long after construction, where there is no
    // injection context to take it from.
    return new Promise((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
  }
}
