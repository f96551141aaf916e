import { Injectable } from '@angular/core';
import { parseISO } from 'date-fns';
import { BlockingModalService } from '../../_services/blocking-modal/blocking-modal.service';
import { parseTimeOfDay } from '../../_util/functions/time-of-day';
import { isString } from '../../_util/functions/values';

export type Presentation = 'date' | 'time' | 'month' | 'month-year' | 'date-time' | 'time-date' | 'year';

export interface MomentChoice {
  presentation: Presentation;
  /** Only the time of day counts, also one that this day lacks as the clocks change. */
  isTimeOfDay?: boolean;
  /** Where the picker opens; absent: now. */
  moment?: Date | undefined;
  /** The last one that is offered. */
  maxYear?: number;
  /** "0,15,30,45": the only ones that are offered. */
  minuteValues?: string | undefined;
  /** Shows the moment without letting the user change it. */
  isReadOnly?: boolean;
}

/** Lets the user pick a day, a time, a month and the like. */
@Injectable({ providedIn: 'root' })
export class DateTimePickerService {
  constructor(private readonly modals: BlockingModalService) {}

  /** Nothing when the user picked none. */
  async pick({ isTimeOfDay = false, ...choice }: MomentChoice): Promise<Date | undefined> {
    const { DateTimePickerComponent } = await import('./date-time-picker.component');
    const look = { cssClass: 'dialog-modal' };
    const { role, data } = await this.modals.ask(DateTimePickerComponent, choice, look);
    if (role !== 'confirm' || !isString(data)) return undefined;
    return isTimeOfDay ? parseTimeOfDay(data.slice(11, 16), undefined, parseISO(data)) : parseISO(data);
  }
}
