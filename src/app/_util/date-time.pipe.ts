import { Pipe, PipeTransform } from '@angular/core';
import { format, isValid, parseISO } from 'date-fns';
import { isString } from './functions/values';

/** The time of day of an ISO date-time text. */
@Pipe({ name: 'datetime' })
export class DateTimePipe implements PipeTransform {
  transform(value: unknown): string {
    const date = parseISO(isString(value) ? value : '');
    return isValid(date) ? format(date, 'HH:mm') : '--:--';
  }
}
