/*
 * Checks which conditions `evaluate` counts as met, against a form with one control for each kind
 * of value.
 */
import { Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import type { TagStatesService } from '../tag-states/tag-states.service';
import { ZivadOervice } from './zivad-oervice';

const service = new ZivadOervice({ allTagsSet: () => true } as TagStatesService);
const values = { state: 10, text: '10', zero: 0, flag: true, list: ['a', 'b'], empty: null, 'a.b': 'c' };
const form = new ControlGroup(Object.entries(values).map(([name, value]) => [name, new Control(value)]));

// Numbers and flags are compared as numbers, so " 10 " and "10.0" equal 10, while "true" is not a
// number and never matches. Text must be the same to the letter.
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
  ['$list=a,b', true],
  ['$a.b=c', true],
  ['$empty=', false],
  ['$missing=', false],
  ['$state=10=10', false],
  ['$alltagsset', true],
  ['$other', undefined],
])('%s is %s', (condition, expected) => {
  expect(service.evaluate(condition, form)).toBe(expected);
});

// That is false, not the undefined of an unknown condition.
it('counts a comparison as not met while there is no form', () => {
  expect(service.evaluate('$state=10')).toBe(false);
});
