import { Pipe, PipeTransform } from '@angular/core';
import { format, isValid } from 'date-fns';

/** A time by a date-fns pattern, such as "dd.MM.yyyy HH:mm". */
@Pipe({ name: 'ts' })
export class TimestampPipe implements PipeTransform {
  transform(value: number | Date | null | undefined, pattern = 'HH:mm'): string {
    return value != null && isValid(value) ? format(value, pattern) : '';
  }
}
