import { Pipe, PipeTransform } from '@angular/core';
import { format, isValid, parseISO } from 'date-fns';

/** The time of day of an ISO date-time text. */
@Pipe({ name: 'datetime' })
export class DateTimePipe implements PipeTransform {
  transform(value: string | null | undefined): string {
    const date = parseISO(value ?? '');
    return isValid(date) ? format(date, 'HH:mm') : '--:--';
  }
}
