/*
 * Shows one row of a week table and draws it in steps. Away from the screen the host only keeps a
 * height, unless the row is to be drawn regardless. Once drawn, it starts with the days that the
 * table reports as wholly in sight and adds the next ones after a frame. The range of drawn days
 * then only grows until the row is no longer drawn.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { KezIcon } from '../../../kez-icon/kez-icon.component';
import { NearScreen } from '../../rows/near-screen';
import type { RowAction } from '../../rows/table-rules';
import { WeekBlockComponent } from './week-block.component';
import type { DayColumn, WeekFormField } from './week-form-field';
import type { WeekRules } from './week-rules';

interface DaysNear {
  /** Their places among the days that are shown. */
  readonly first: number;
  /**
   * Reaches beyond `whole` to a day that is about to come into sight.
   */
  readonly last: number;
  /** The last one that is in sight as a whole. */
  readonly whole: number;
}

/**
 * An empty range to grow from: whatever Math.min and Math.max compare with it wins.
 */
const NO_DAYS = { first: Infinity, last: -Infinity };

@Component({
  selector: 'app-week-row',
  templateUrl: './week-row.component.html',
  styleUrl: './week-row.component.css',
  imports: [KezIcon, TranslatePipe, WeekBlockComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.drawn]': 'isDrawn()', '[style.height.px]': 'isDrawn() ? undefined : near.height()' },
})
export class WeekRowComponent {
  readonly row = input.required<ControlGroup>();
  readonly field = input.required<WeekFormField>();
  readonly rules = input.required<WeekRules>();
  readonly days = input.required<readonly DayColumn[]>();
  readonly daysNear = input.required<DaysNear>();
  readonly bin = input<RowAction>();
  readonly isOpen = input(false);
  /** Also far from the screen. */
  readonly isAlwaysDrawn = input(false);
  readonly showValidationErrors = input(false);

  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly near = inject(NearScreen).watch(this.element);
  readonly isDrawn = computed(() => this.isAlwaysDrawn() || this.near.isNear());
  /** The days in sight are on the screen: there is time for the next ones. */
  private readonly isSettled = signal(false);
  /** A day stays once it is drawn: somebody may be typing into it. */
  protected readonly drawnDays = linkedSignal<DaysNear | undefined, Pick<DaysNear, 'first' | 'last'>>({
    source: () => {
      if (!this.isDrawn()) return undefined;
      const near = this.daysNear();
      // Until the row has settled, `whole` stands in for `last`, which keeps the first drawing
      // small.
      return this.isSettled() ? near : { ...near, last: near.whole };
    },
    computation: (near, previous) => {
      if (!near) return NO_DAYS;
      const { first, last } = previous?.value ?? NO_DAYS;
      // With 0 to 1 drawn and 2 to 4 near, the range becomes 0 to 4, so the days between are drawn
      // as well.
      return { first: Math.min(first, near.first), last: Math.max(last, near.last) };
    },
  });
  /**
   * One cell for each shown day, drawn or not, so that a place in this list means the same as a
   * place in `drawnDays`.
   */
  protected readonly cells = computed(() =>
    this.days().map((column) => ({ column, day: this.field().dayOf(this.row(), column) })),
  );

  constructor() {
    effect((onCleanup) => {
      if (!this.isDrawn()) return this.isSettled.set(false);
      // The timeout is set within the frame and so runs after it, which lets the browser paint the
      // days in sight before more are added.
      const frame = requestAnimationFrame(() => setTimeout(() => this.isSettled.set(true)));
      onCleanup(() => cancelAnimationFrame(frame));
    });
  }

  /**
   * For a jump to a row that is still away from the screen: the table calls this before it scrolls
   * there.
   */
  draw(): void {
    this.near.draw();
  }
}
