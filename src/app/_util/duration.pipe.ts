import { Pipe, PipeTransform } from '@angular/core';
import { twoDigits } from './functions/time-utils';

/** Milliseconds as hours and minutes, below a day: whole days are not shown. */
@Pipe({ name: 'duration' })
export class DurationPipe implements PipeTransform {
  transform(value: number | null | undefined, showSeconds = false): string {
    if (value == null || !Number.isFinite(value)) return '';
    const seconds = Math.floor(Math.abs(value) / 1000);
    const parts = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60];
    if (showSeconds) parts.push(seconds % 60);
    return parts.map(twoDigits).join(':');
  }
}
