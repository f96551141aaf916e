import { format, isValid, parseISO } from 'date-fns';
import { parseTimeOfDay } from '../../../../_util/functions/time-of-day';
import { TimeUtils, twoDigits } from '../../../../_util/functions/time-utils';
import { isString, toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Presentation } from '../../../date-time-picker/date-time-picker.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { TextFormField } from '../text-form-field/text-form-field';

export const CLEAN_TS_POSTFIX = '_clean';

const MONTH = 'MMMM yyyy';

/** How each type is picked, and written for the back end: months in English, whatever the user's language. */
const TYPES: ReadonlyMap<string, { presentation: Presentation; format: string }> = new Map([
  ['date', { presentation: 'date', format: 'dd.MM.yyyy' }],
  ['readonlydate', { presentation: 'date', format: 'dd.MM.yyyy' }],
  ['time', { presentation: 'time', format: 'HH:mm' }],
  ['readonlytime', { presentation: 'time', format: 'HH:mm' }],
  ['month', { presentation: 'month', format: MONTH }],
  ['month-year', { presentation: 'month-year', format: MONTH }],
  ['date-time', { presentation: 'date-time', format: 'dd.MM.yyyy HH:mm' }],
  ['time-date', { presentation: 'time-date', format: 'HH:mm dd.MM.yyyy' }],
  ['year', { presentation: 'year', format: 'yyyy' }],
]);

/** A moment, as text and as epoch milliseconds beside it. */
export class DateTimeFormField extends TextFormField {
  readonly presentation: Presentation;
  readonly format: string;
  /** How far the picker reaches. */
  readonly allowNrOfYearsInFuture: number;
  /** "0,15,30,45" */
  readonly minuteValues: string | undefined;
  readonly timestampControl = new Control<unknown>(null);

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    const type = TYPES.get(this.type);
    this.presentation = type?.presentation ?? 'date';
    this.format = type?.format ?? 'dd.MM.yyyy';
    // An empty text stands for the current year, an absent one for the next.
    const years = element.value('allowNrOfYearsInFuture');
    this.allowNrOfYearsInFuture = years === '' ? 0 : element.number('allowNrOfYearsInFuture', 1);
    this.minuteValues = element.attribute('minuteValues');
  }

  get timestampControlName(): string {
    return this.name + CLEAN_TS_POSTFIX;
  }

  override generateFormControl(): NamedControl[] {
    this.control = new Control(this.findClosestPossibleValue(this.initialValue), this.generateValidators());
    this.followText();
    return this.getFormControls();
  }

  override getFormControls(): NamedControl[] {
    return [...super.getFormControls(), [this.timestampControlName, this.timestampControl]];
  }

  override updateValue(values: Values, _restored: boolean): void {
    this.control?.set(this.findClosestPossibleValue(valueIn(values, this.name)));
    this.followText();
  }

  /** The user has picked it. */
  setMoment(moment: Date): void {
    this.control?.set(format(moment, this.format));
    this.timestampControl.set(moment.getTime());
  }

  /** What the value stands for; nothing when it is empty or cannot be read. */
  get moment(): Date | undefined {
    return readMoment(this.control?.value, this.format);
  }

  /** Moves a time to the minutes that the definition allows. Anything else stays as it is. */
  findClosestPossibleValue(value: unknown): unknown {
    const [, hour, minute] = (isString(value) && /^\s*(\d+):(\d+)\s*(:|$)/.exec(value)) || [];
    if (this.type !== 'time' || !this.minuteValues || !hour || !minute) return value;
    const allowed = this.minuteValues.split(',').map(Number);
    const { logger } = this.context;
    const { minutes, increaseHour } = TimeUtils.roundToGivenMinutes(Number(minute), allowed, logger);
    return `${twoDigits((Number(hour) + Number(increaseHour)) % 24)}:${twoDigits(minutes)}`;
  }

  /** Until the user picks a moment, which says more than its text. */
  private followText(): void {
    this.timestampControl.follow(() => parseText(this.control?.value, this.format)?.getTime() ?? null);
  }
}

/** Shown like an ordinary one, but never changed by the user. */
export class ReadOnlyDateTimeFormField extends DateTimeFormField {
  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.readOnly = true;
  }

  override shouldBeDisabled(): boolean {
    return false;
  }
}

/** What a field shows for its value: placeholders give some moments as numbers or in ISO 8601. */
export function readMoment(value: unknown, pattern: string): Date | undefined {
  if (typeof value === 'number') return new Date(value);
  if (isString(value) && /^\d{4}-\d\d-\d\d/.test(value)) return validOnly(parseISO(value));
  return parseText(value, pattern);
}

/** What cannot be read is shown as it is. */
export function describeMoment(value: unknown, pattern: string): string {
  const moment = readMoment(value, pattern);
  return moment ? format(moment, pattern) : toText(value);
}

function parseText(text: unknown, pattern: string): Date | undefined {
  return isString(text) ? validOnly(parseTimeOfDay(text, pattern)) : undefined;
}

function validOnly(date: Date): Date | undefined {
  return isValid(date) ? date : undefined;
}
