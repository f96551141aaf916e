import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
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
import { layOut, Space } from './table-layout';
import type { RowGroup, TableRules } from './table-rules';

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

  private readonly form = inject(FormTables, { optional: true });
  protected readonly headingsHeight = signal(0);
  /** Of rows that were never drawn. */
  protected readonly rowHeight = signal<number | undefined>(undefined);
  private readonly width = signal(document.documentElement.clientWidth);
  private readonly rem = parseFloat(getComputedStyle(document.documentElement).fontSize) || 16;
  protected readonly space = computed((): Space => ({ width: this.width(), rem: this.rem }));
  protected readonly isWhole = computed(() => this.form?.areWhole() ?? false);
  protected readonly layout = computed(() =>
    layOut(
      this.rules(),
      this.rows(),
      { ...this.space(), isEndless: this.isWhole() },
      { isOpen: this.isOpen() },
    ),
  );
  protected readonly rows = computed(() => this.groups().flatMap(({ rows }) => rows));
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.rows().some((row) => !row.valid()),
  );

  private readonly headings = viewChild<ElementRef<HTMLElement>>('headings');
  private readonly drawnRows = viewChildren(RowComponent);
  private readonly sideways = inject(SidewaysDirective);
  private readonly injector = inject(Injector);

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    this.form?.add(nativeElement, () => this.revealFault());
    const sizes = new ResizeObserver((entries) => {
      for (const { target, contentRect, borderBoxSize } of entries) {
        if (target !== nativeElement) this.headingsHeight.set(borderBoxSize[0]?.blockSize ?? 0);
        // Behind another page there is none.
        else if (contentRect.width) this.width.set(contentRect.width);
      }
      if (!this.rowHeight()) this.rowHeight.set(usualHeight(nativeElement));
    });
    sizes.observe(nativeElement);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    effect(() => {
      const headings = this.headings()?.nativeElement;
      if (headings) sizes.observe(headings);
    });
  }

  private async revealFault(): Promise<void> {
    const row = this.rows().find((each) => !each.valid());
    if (row) await this.reveal(row);
  }

  /** Brings a row into sight, and of its cells the first that lacks something. */
  async reveal(row: ControlGroup): Promise<void> {
    this.groups()
      .find(({ rows }) => rows.includes(row))
      ?.isFolded?.set(false);
    await this.drawn();
    const found = this.drawnRows().find((each) => each.row() === row);
    if (!found) return;
    found.draw();
    await this.drawn();
    found.element.scrollIntoView({ block: 'center' });
    this.sideways.bringOut(found.element.querySelector('.invalid'));
  }

  private drawn(): Promise<void> {
    return new Promise((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
  }
}

/** Of the rows that are drawn first. */
function usualHeight(table: Element): number | undefined {
  const heights = [...table.querySelectorAll('app-row.drawn')].map((row) => row.clientHeight);
  return heights.length ? heights.reduce((sum, height) => sum + height, 0) / heights.length : undefined;
}
