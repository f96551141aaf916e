/*
 * Shows one value of a row and reports what the user does with it. `rules` decides through
 * `cell()` how the cell looks, and the other derived values build on that answer. Typing, focus,
 * taps and commits go back to the optional callbacks of `rules`, together with the row and the
 * column, so the cell holds no logic of a particular table.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe } from '@ngx-translate/core';
import { Control } from '../../../_services/form-engine/controls/control';
import type { Column } from '../../../_services/form-engine/column';
import type { ControlGroup } from '../../../_services/form-engine/controls/control-group';
import { ClearOnFocusDirective } from '../../../_util/clear-on-focus.directive';
import { FormLabelPipe } from '../../../_util/form-label.pipe';
import { toText } from '../../../_util/functions/values';
import { MarkupDirective } from '../../../_util/markup.directive';
import { KezIcon } from '../../kez-icon/kez-icon.component';
import { ControlValueDirective } from '../control-value.directive';
import { NumberValueDirective } from './number-value.directive';
import type { CellView, TableRules } from './table-rules';

/** What would not fit on a small screen opens over the page. */
const MOST_IN_POPOVER = 8;
/**
 * For these kinds a tap is the action itself, so `tap` checks the lock before it reports one.
 */
const BUTTONS = new Set<CellView['kind']>(['moment', 'photo', 'info', 'button']);
const ICONS: Partial<Record<CellView['kind'], string>> = {
  photo: 'camera',
  info: 'information-circle-outline',
};

/** A value of a row. Inputs are those of the browser: the toolkit's are too slow for hundreds. */
@Component({
  selector: 'app-cell',
  templateUrl: './cell.component.html',
  styleUrl: './cell.component.css',
  imports: [
    ClearOnFocusDirective,
    ControlValueDirective,
    FormLabelPipe,
    IonSelect,
    IonSelectOption,
    KezIcon,
    MarkupDirective,
    NumberValueDirective,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[class.invalid]': 'isInvalid()',
    '[class.left]': "column().alignment === 'left'",
    '[class.right]': "column().alignment === 'right'",
    '(click)': 'tap($event)',
    '(input)': 'rules().typed?.(row(), column())',
    '(focusin)': 'isLocked() || rules().entered?.(row(), column())',
    '(focusout)': 'isLocked() || rules().left?.(row(), column())',
  },
})
export class CellComponent {
  readonly row = input.required<ControlGroup>();
  readonly column = input.required<Column>();
  readonly rules = input.required<TableRules>();
  readonly isOpen = input(false);
  readonly showValidationErrors = input(false);

  /**
   * The answer is kept until a signal read for it changes, and the values below share it.
   */
  protected readonly view = computed(() => this.rules().cell(this.row(), this.column()));
  /**
   * The row may hold something other than a `Control` under this name. The cell then has no value,
   * and `choose` writes nothing.
   */
  protected readonly control = computed(() => {
    const control = this.row().get(this.column().name);
    return control instanceof Control ? control : undefined;
  });
  protected readonly entry = computed(() => toText(this.control()?.value));
  protected readonly text = computed(() => this.view().text ?? this.entry());
  /**
   * A locked cell shows no hint. An empty placeholder from the rules also suppresses the column's
   * label, as `??` replaces just null and undefined.
   */
  protected readonly placeholder = computed(() =>
    this.isLocked() ? '' : (this.view().placeholder ?? this.column().label),
  );
  /**
   * One reason is enough: the form is closed, the rules lock this cell, or its control is
   * disabled.
   */
  protected readonly isLocked = computed(
    () => !this.isOpen() || !!this.view().isLocked || this.control()?.disabled === true,
  );
  /**
   * A cell without a control is not marked, because the comparison is with `false` itself.
   */
  protected readonly isInvalid = computed(
    () => this.showValidationErrors() && this.control()?.valid() === false,
  );
  protected readonly icon = computed(() => this.view().icon ?? ICONS[this.view().kind]);
  /**
   * An error wins over everything else. After that, just a `button` without a value is grey.
   */
  protected readonly iconColor = computed(() => {
    if (this.isInvalid()) return 'danger';
    return this.view().kind !== 'button' || this.control()?.value ? 'primary' : 'medium';
  });
  /**
   * With 8 options the list is a popover, with 9 a modal; missing options count as none.
   */
  protected readonly list = computed(() =>
    (this.view().options?.length ?? 0) > MOST_IN_POPOVER ? 'modal' : 'popover',
  );

  /** Elsewhere the colour must do. */
  protected readonly hasRoom = computed(
    () => this.view().problem !== '' && !/^(check|toggle|photo|button)$/.test(this.view().kind),
  );

  /** Stored ids may be texts. */
  protected isSameValue = (one: unknown, other: unknown): boolean => toText(one) === toText(other);

  protected tap(event: Event): void {
    const { kind } = this.view();
    // `info` can be tapped even in a closed form, the other button kinds while they are not
    // locked. The remaining kinds report a tap in any open form, even if this one cell is locked.
    const isOffered = kind === 'info' || (BUTTONS.has(kind) ? !this.isLocked() : this.isOpen());
    if (isOffered) this.rules().tapped?.(this.row(), this.column(), event);
  }

  protected choose(value: unknown): void {
    // Picking the value that is already there commits nothing. The comparison is strict, so the
    // number 1 picked over a stored text "1" is written.
    if (value === this.control()?.value) return;
    // The value must be set first, so that `committed` finds the new one in the row.
    this.control()?.set(value);
    this.commit();
  }

  protected commit(): void {
    this.rules().committed?.(this.row(), this.column());
  }

  /** Leaving the input commits what is typed. */
  protected leave(event: Event): void {
    event.preventDefault();
    // Losing the focus raises `focusout`, so the host's listener calls `left` just as when the
    // user taps elsewhere.
    if (event.target instanceof HTMLElement) event.target.blur();
  }
}
