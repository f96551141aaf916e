import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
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
  readonly last: number;
}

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
  /** A day stays once it is drawn: somebody may be typing into it. */
  protected readonly drawnDays = linkedSignal<DaysNear | undefined, DaysNear>({
    source: () => (this.isDrawn() ? this.daysNear() : undefined),
    computation: (near, previous) => {
      if (!near) return { first: Infinity, last: -Infinity };
      const { first, last } = previous?.value ?? near;
      return { first: Math.min(first, near.first), last: Math.max(last, near.last) };
    },
  });
  protected readonly cells = computed(() =>
    this.days().map((column) => ({ column, day: this.field().dayOf(this.row(), column) })),
  );

  draw(): void {
    this.near.draw();
  }
}
