/*
 * Builds a job's name from its address by appending the parts in a fixed order, each with the
 * separator that precedes it.
 */
import { isValueSet } from '../../_util/functions/values';
import type { EnteredServicejob } from './job-fields';

/** "4057 Basel, Hafenstrasse 25"; what is missing leaves no separator behind. */
export function nameFromAddress({ zipcode, place, street, streetnumber }: EnteredServicejob): string {
  let name = '';
  const append = (separator: string, part: string | number | undefined) => {
    // While the name is empty the separator is dropped, so a street alone gets no comma.
    if (isValueSet(part)) name += (name && separator) + part;
  };
  append('', zipcode);
  append(' ', place);
  append(', ', street);
  append(' ', streetnumber);
  return name;
}
