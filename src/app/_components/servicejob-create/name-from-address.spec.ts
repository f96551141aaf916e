/*
 * Checks the name for a full address, for missing parts at the ends or in between, and for an
 * empty place.
 */
import { nameFromAddress } from './name-from-address';

it.each([
  [
    { zipcode: 4057, place: 'Basel', street: 'Hafenstrasse', streetnumber: '25a' },
    '4057 Basel, Hafenstrasse 25a',
  ],
  [{ street: 'Hafenstrasse' }, 'Hafenstrasse'],
  [{ zipcode: 4057, streetnumber: '25' }, '4057 25'],
  [{ place: '', customername: 'Hotel' }, ''],
])('%j is called "%s"', (job, name) => expect(nameFromAddress(job)).toBe(name));
