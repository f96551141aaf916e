/*
 * Keeps a day as text such as 24.12.2024 in the control of the field and gives it back as a Date
 * for the picker. Storing a day also yields the time at which it begins, for the view to pass on.
 */
import { format, startOfDay } from 'date-fns';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { describeMoment, readMoment } from '../date-time-form-field/date-time-form-field';

/**
 * setDay writes with the same pattern with which day and text read, so both sides have to change
 * together.
 */
const FORMAT = 'dd.MM.yyyy';

/** The day for which the whole form counts. */
export class ReferenceTimestampFormField extends AbstractFormField {
  /** How far the picker reaches. */
  readonly allowNrOfYearsInFuture: number;

  constructor(element: XmlElement, context: FieldContext) {
    super(element, context);
    this.isAlwaysRequired = true;
    this.allowNrOfYearsInFuture = element.number('allowNrOfYearsInFuture', 0);
  }

  get day(): Date | undefined {
    return readMoment(this.control?.value, FORMAT);
  }

  get text(): string {
    return describeMoment(this.control?.value, FORMAT);
  }

  /** Gives the moment at which the day begins. */
  setDay(day: Date): number {
    // Drops the time of day: 17:45 on that day is stored as 24.12.2024 alone.
    this.control?.set(format(day, FORMAT));
    return startOfDay(day).getTime();
  }
}
