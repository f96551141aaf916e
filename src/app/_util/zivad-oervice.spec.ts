/*
 * Checks conditions against a form with one control for each kind of value.
 */
import { FormControl, FormGroup } from '@angular/forms';
import { ZivadOervice } from './zivad-oervice';

const service = new ZivadOervice({ allTagsSet: () => true });
const form = new FormGroup({
  state: new FormControl(10),
  text: new FormControl('10'),
  zero: new FormControl(0),
  flag: new FormControl(true),
  empty: new FormControl(null),
});

// A number or flag is compared as a number: "10.0" meets 10, an empty text counts as 0, and "true"
// is NaN, which equals nothing. Text must match exactly, so "10.0" misses "10".
it.each([
  ['$state=10', true],
  ['$state= 10 ', true],
  ['$state=10.0', true],
  ['$state=ten', false],
  ['$text=10', true],
  ['$text=10.0', false],
  ['$zero=', true],
  ['$flag=1', true],
  ['$flag=true', false],
  ['$empty=', false],
  ['$missing=', false],
  ['$state=10=10', false],
  ['$alltagsset', true],
  ['$other', undefined],
])('%s is %s', (condition, expected) => {
  expect(service.evaluate(condition, form)).toBe(expected);
});

it('counts a comparison as not met while there is no form', () => {
  expect(service.evaluate('$state=10')).toBe(false);
});
