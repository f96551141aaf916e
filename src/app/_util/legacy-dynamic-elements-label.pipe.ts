import { Pipe, PipeTransform } from '@angular/core';

/** Numbers the elements of a repeating group: "Box {counter}". */
@Pipe({ name: 'legacyDynElemLabel' })
export class LegacyDynamicElementsLabelPipe implements PipeTransform {
  transform(label: string | null | undefined, counter: number): string | undefined {
    return label?.replace('{counter}', String(counter));
  }
}
