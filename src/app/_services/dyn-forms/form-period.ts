import { addDays, addMonths, endOfISOWeek, endOfMonth, startOfISOWeek, startOfMonth } from 'date-fns';

export enum PagingDirection {
  DECREASE = -1,
  INCREASE = 1,
}

/** What the field that turns the pages asks for. */
export interface PagingParams {
  direction?: PagingDirection;
  newDate?: Date;
}

export type PagingType = 'month' | 'week';

/** The month or week that a form shows, in local time. Weeks begin on Monday. */
export class FormPeriod {
  private constructor(
    private readonly type: PagingType,
    readonly start: Date,
    private readonly end: Date,
  ) {}

  /** @param type of the form's definition: nothing for any other */
  static now(type: string | undefined): FormPeriod | undefined {
    if (type !== 'month' && type !== 'week') return undefined;
    return FormPeriod.around(type, new Date()).toWholeSeconds();
  }

  private static around(type: PagingType, date: Date): FormPeriod {
    return type === 'month'
      ? new FormPeriod(type, startOfMonth(date), endOfMonth(date))
      : new FormPeriod(type, startOfISOWeek(date), endOfISOWeek(date));
  }

  turn({ direction, newDate }: PagingParams): FormPeriod {
    // The back end gets the last millisecond of a period that was picked, and the last second of any other.
    if (direction) {
      const start =
        this.type === 'month' ? addMonths(this.start, direction) : addDays(this.start, 7 * direction);
      return FormPeriod.around(this.type, start).toWholeSeconds();
    }
    return newDate ? FormPeriod.around(this.type, newDate) : this;
  }

  /** First and last moment. */
  toString(): string {
    return `${this.start.getTime()}-${this.end.getTime()}`;
  }

  private toWholeSeconds(): FormPeriod {
    const end = new Date(this.end);
    end.setMilliseconds(0);
    return new FormPeriod(this.type, this.start, end);
  }
}
