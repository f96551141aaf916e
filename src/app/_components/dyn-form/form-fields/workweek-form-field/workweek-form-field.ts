/*
 * Holds a week in three controls, for its number, its first and its last moment, all beginning
 * with the present ISO week. A typed number or a picked day sets both dates through one private
 * method, while values from outside are patched in one by one. Each of these ways ends by renewing
 * the start signal, which must come after the dates because it copies the first one.
 */
import { signal } from '@angular/core';
import { addWeeks, endOfISOWeek, format, getISOWeek, getISOWeeksInYear, startOfISOWeek } from 'date-fns';
import { AbstractFormField, NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { toAmount } from '../../../../_util/functions/to-amount';
import type { XmlElement } from '../../../../_util/functions/xml-element';

const KEY_WEEKNR = 'weeknr';
const KEY_FROM = 'from';
const KEY_TO = 'to';

/** The week for which a form counts, from Monday to Sunday. */
export class WorkweekFormField extends AbstractFormField {
  readonly inline = this.element.flag('inline');
  /**
   * Text at first, such as "1"; a picked day later puts a number here.
   */
  readonly weekNrControl = new Control<unknown>(format(Date.now(), 'I'), this.generateValidators());
  readonly fromControl = new Control<unknown>(
    startOfISOWeek(Date.now()).getTime(),
    this.generateValidators(),
  );
  readonly toControl = new Control<unknown>(endOfISOWeek(Date.now()).getTime(), this.generateValidators());
  /** The form counts for its first day. A new object whenever the week is set, also to the same: others may have changed it. */
  readonly start = signal({ time: this.fromControl.value });

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context, [KEY_WEEKNR, KEY_FROM, KEY_TO]);
  }

  override generateFormControl(): NamedControl[] {
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [
      [this.name + KEY_WEEKNR, this.weekNrControl],
      [this.name + KEY_FROM, this.fromControl],
      [this.name + KEY_TO, this.toControl],
    ];
  }

  override updateValue(values: Values, _restored: boolean): void {
    for (const [name, control] of this.getFormControls()) {
      const value = valueIn(values, name);
      // Missing, empty or zero values are skipped, so the control keeps what it has.
      if (value) control.patch(value);
    }
    this.start.set({ time: this.fromControl.value });
  }

  /** A typed number means this year's week, whatever was shown. */
  weekNumberChanged(): void {
    const week = toAmount(this.weekNrControl.value);
    // Refused input leaves the dates as they were. The upper limit is 52 or 53, by the ISO year
    // that today belongs to.
    if (!week || !Number.isInteger(week) || week < 1 || week > getISOWeeksInYear(Date.now())) return;
    // On 2 January 2025, in week 1, a typed 13 moves 12 weeks ahead, to the week of 24 March.
    this.show(addWeeks(Date.now(), week - getISOWeek(Date.now())));
  }

  pick(day: Date): void {
    this.weekNrControl.set(getISOWeek(day));
    this.show(day);
  }

  private show(day: Date): void {
    this.toControl.set(endOfISOWeek(day).getTime());
    this.fromControl.set(startOfISOWeek(day).getTime());
    this.start.set({ time: this.fromControl.value });
  }
}
