import { computed } from '@angular/core';
import { evaluateArithmetic } from './arithmetic';
import { notEmpty } from './checks';
import { Control } from './control';
import { ControlGroup, ControlList } from './control-group';
import { evaluateFormula, round } from './formula';

it.each<[string, number | undefined]>([
  ['1+2*3', 7],
  ['(1+2)*3', 9],
  ['8/4/2', 1],
  ['5--3', 8],
  ['-2*-(1-3)', -4],
  ['1e-7*1E7', 1],
  [' .5 + 2. ', 2.5],
  ['1/0', undefined],
  ['', undefined],
  ['1 2', undefined],
  ['2*', undefined],
  ['(1', undefined],
  ['1)', undefined],
  ['{1}', undefined],
  ['alert(1)', undefined],
  ['('.repeat(100_000), undefined],
])('calculates "%s"', (text, expected) => {
  if (expected === undefined) expect(() => evaluateArithmetic(text)).toThrow();
  else expect(evaluateArithmetic(text)).toBeCloseTo(expected, 12);
});

it('fills the operands into an equation', () => {
  expect(evaluateFormula('{1}*{2}', ['1,5', ''])).toBe(0);
  expect(evaluateFormula('{1}/{2}', [2, '3'])).toBe(0.67);
  expect(evaluateFormula('{1}/{2}', [2, '3'], 10)).toBe(0.7);
  expect(() => evaluateFormula('{1}+{1}', [1])).toThrow();
  expect(() => evaluateFormula('{1}', ['$&'])).toThrow();
  expect([round(0.5, 1), round(-0.5, 1), round(-1.5, 1)]).toEqual([1, -0, -1]);
});

it('lets a value follow a rule until it is overwritten, and again from the next change on', () => {
  const operand = new Control(2);
  const result = new Control<unknown>('stored');
  result.follow(() => operand.value * 10, true);
  expect(result.value).toBe('stored');
  operand.set(3);
  expect(result.value).toBe(30);
  result.set('typed');
  expect(result.value).toBe('typed');
  operand.set(4);
  expect(result.value).toBe(40);
  result.follow(() => operand.value);
  expect(result.value).toBe(4);
});

it('survives rules that need each other or fail', () => {
  const [a, b, c] = [new Control<unknown>(1), new Control<unknown>(1), new Control<unknown>(1)];
  a.follow(() => Number(b.value) + 1);
  b.follow(() => Number(a.value) + 1);
  c.follow(() => {
    throw new Error('broken');
  });
  const all = computed(() => [a.value, b.value, c.value]);
  expect(all()).toHaveLength(3);
  expect(c.value).toBeUndefined();
  b.set(5);
  expect(b.value).toBe(5);
});

it('knows which values are missing, however they change', () => {
  const row = (value: unknown) => new ControlGroup([['a.b', new Control(value, [notEmpty])]]);
  const rows = new ControlList([row('x')]);
  const form = new ControlGroup([
    ['__proto__', new Control(0, [notEmpty])],
    ['rows', rows],
  ]);
  expect(form.valid()).toBe(true);
  rows.push(row([]));
  expect(form.valid()).toBe(false);
  form.disabled = true;
  expect(form.valid()).toBe(true);
  form.disabled = false;
  form.patch({ rows: [{}, { 'a.b': 'y', unknown: 1 }] });
  expect(form.valid()).toBe(true);
  expect(form.valueAt('rows.1.a.b')).toBe('y');
  expect(form.get('rows.2.a.b')).toBeUndefined();
  rows.remove(0);
  expect(JSON.stringify(form.raw())).toBe('{"__proto__":0,"rows":[{"a.b":"y"}]}');
});
