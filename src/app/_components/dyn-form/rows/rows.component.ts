import {
  afterNextRender,
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChildren,
} from '@angular/core';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { CellStyleDirective } from './cell-style.directive';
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
  imports: [CellStyleDirective, FormLabelPipe, RowComponent],
  providers: [NearScreen],
  hostDirectives: [SidewaysDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    role: 'table',
    appSideways: '',
    '[class.stacked]': 'layout().isStacked',
    '[style.--table-tracks]': 'layout().tracks',
    '[style.--table-width.px]': 'layout().width',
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

  protected readonly space = signal<Space>({
    width: document.documentElement.clientWidth,
    rem: parseFloat(getComputedStyle(document.documentElement).fontSize) || 16,
  });
  protected readonly layout = computed(() =>
    layOut(
      this.rules(),
      this.groups().flatMap(({ rows }) => rows),
      this.space(),
      this.isOpen(),
    ),
  );

  private readonly drawnRows = viewChildren(RowComponent);
  private readonly sideways = inject(SidewaysDirective);
  private readonly injector = inject(Injector);

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const size = new ResizeObserver(([entry]) => {
      const width = entry?.contentRect.width;
      // Behind another page there is none.
      if (width && width !== this.space().width) this.space.update(({ rem }) => ({ width, rem }));
    });
    size.observe(nativeElement);
    inject(DestroyRef).onDestroy(() => size.disconnect());
    afterRenderEffect(() => {
      this.groups();
      this.layout();
      this.sideways.align();
    });
  }

  /** Brings a row into sight, and of its cells the first that lacks something. */
  async reveal(row: ControlGroup): Promise<void> {
    const found = this.drawnRows().find((each) => each.row() === row);
    if (!found) return;
    found.draw();
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
    found.element.scrollIntoView({ block: 'center' });
    this.sideways.bringOut(found.element.querySelector('.invalid'));
  }
}
