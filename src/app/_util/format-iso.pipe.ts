import { Pipe, PipeTransform } from '@angular/core';
import { formatISO, isValid } from 'date-fns';

/** Epoch milliseconds as the ISO text that the toolkit's date fields take. */
@Pipe({ name: 'formatIso' })
export class FormatIso implements PipeTransform {
  transform(value: unknown): string | undefined {
    return typeof value === 'number' && isValid(value) ? formatISO(value) : undefined;
  }
}
