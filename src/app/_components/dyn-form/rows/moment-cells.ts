import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { format, isValid, parseISO } from 'date-fns';
import type { Control } from '../../../_services/form-engine/controls/control';
import { instantText } from '../../../_services/texts/texts';
import { TimeUtils } from '../../../_util/functions/time-utils';
import { isString, isValueSet } from '../../../_util/functions/values';
import { DateTimePickerService } from '../../date-time-picker/date-time-picker.service';
import type { CellView } from './table-rules';

type Presentation = 'date' | 'time';

const FORMATS: Readonly<Record<Presentation, string>> = { date: 'dd.MM.yyyy', time: 'HH:mm' };
const NO_TIME = '--:--';
/** For dates such as those on food. The picker ends with this year otherwise. */
const YEARS_AHEAD = 10;

interface MomentOptions {
  readonly presentation: Presentation;
  /** "0,15,30,45": the only ones that are offered. */
  readonly minuteValues?: string | undefined;
  /** Stores epoch milliseconds, not an ISO text of the device's time zone. */
  readonly isTimestamp?: boolean;
}

/** Dates and times in the rows of forms. A cell is only a button: there may be hundreds. */
@Injectable({ providedIn: 'root' })
export class MomentCells {
  constructor(
    private readonly picker: DateTimePickerService,
    private readonly translate: TranslateService,
  ) {}

  view(value: unknown, presentation: Presentation): CellView {
    const moment = readMoment(value);
    if (moment) return { kind: 'moment', text: format(moment, FORMATS[presentation]) };
    if (presentation === 'time') return { kind: 'moment', text: NO_TIME };
    const placeholder = instantText(this.translate, 'COMPONENT.ORDERITEM-FORM-FIELD.DATE.PLACEHOLDER');
    return { kind: 'moment', text: isValueSet(value) ? String(value) : '', placeholder };
  }

  /** Lets the user pick it. Who confirms an empty cell without a choice means now. Gives whether there is a new value. */
  async pick(cell: Control, { presentation, minuteValues, isTimestamp }: MomentOptions): Promise<boolean> {
    if (cell.disabled) return false;
    const picked = await this.picker.pick({
      presentation,
      isTimeOfDay: presentation === 'time',
      moment: readMoment(cell.value),
      maxYear: new Date().getFullYear() + YEARS_AHEAD,
      minuteValues,
    });
    // The form may have been submitted meanwhile.
    if (!picked || cell.disabled) return false;
    cell.set(isTimestamp ? picked.getTime() : TimeUtils.toISOStringWithTimezone(picked));
    return true;
  }
}

function readMoment(value: unknown): Date | undefined {
  const moment = isString(value) ? parseISO(value) : new Date(typeof value === 'number' ? value : NaN);
  return isValid(moment) ? moment : undefined;
}
