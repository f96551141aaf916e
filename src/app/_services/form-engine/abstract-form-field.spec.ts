/*
 * Opens small forms from XML text and checks how a plain text field turns its attributes and the
 * values beside it into being required, hidden, locked or calculated. Most tests build markup,
 * open it through TestForm, patch values into the root group and read the outcome at once. Where
 * the rendered view is checked, settled() is awaited after the patch. The last two tests open a
 * form merely to obtain a field and call its methods directly.
 */
import { TestForm } from '../../../testing/form-fields';
import { AbstractFormField } from './abstract-form-field';
import { Control } from './controls/control';
import type { Values } from './controls/control-node';

const text = (name: string, attributes = '') => `<field type="text" name="${name}" ${attributes}/>`;

/**
 * Names left out of the patch keep their values: patching hours alone still multiplies by the
 * earlier rate.
 */
function set(form: TestForm, values: Values): void {
  form.group.patch(values);
}

// 0 counts as an answer, false and the empty text do not. A condition that names no control, or
// holds a second "=", is dropped, so neither requiredIf nor requiredIfNot applies. "$alltagsset"
// has no "=" and is evaluated without such a control; its result is not true, which makes the
// opposite condition require the field.
it.each<[string, unknown, boolean]>([
  ['requiredIf="kind"', 0, true],
  ['requiredIf="kind"', false, false],
  ['requiredIf="kind"', '', false],
  ['requiredIfNot="kind"', '', true],
  ['requiredIf="$kind=5"', 5, true],
  ['requiredIf="$kind=5"', '5', true],
  ['requiredIf="$kind=5"', '6', false],
  ['requiredIfNot="$kind=5"', '6', true],
  ['requiredIf="$kind=a=b"', 'a=b', false],
  ['requiredIf="missing"', 'x', false],
  ['requiredIfNot="missing"', 'x', false],
  ['requiredIfNot="$alltagsset"', 'x', true],
  ['requiredIf="$alltagsset"', 'x', false],
])('a field with %s beside %j is required: %s', async (condition, kind, expected) => {
  const form = await TestForm.open(text('why', `label="Why" ${condition}`) + text('kind'));
  set(form, { kind });
  const field = form.field('why', AbstractFormField);
  // Validity comes from the checks and the star from the `required` getter, so both are compared
  // to keep them in step.
  expect([form.group.valid(), field.label]).toEqual(expected ? [false, 'Why *'] : [true, 'Why']);
  set(form, { why: 'because' });
  expect([form.group.valid(), field.label]).toEqual([true, 'Why']);
});

it('settles two fields that are each required while the other is empty', async () => {
  const form = await TestForm.open(text('a', 'requiredIfNot="b"') + text('b', 'requiredIfNot="a"'));
  expect(form.group.valid()).toBe(false);
  // One patch settles both: b is answered, and a's condition no longer applies.
  set(form, { b: 'x' });
  expect(form.group.valid()).toBe(true);
});

// The text 'false' does not hide but does lock, as only hiding treats it as unset. In the sixth
// row hiddenIf decides alone; hiddenIfNot="kind" would hide the field for an empty kind.
it.each<[string, unknown, boolean, boolean]>([
  ['hiddenIf="kind" readOnlyIf="kind"', 'false', false, true],
  ['hiddenIf="kind" readOnlyIf="kind"', 0, false, false],
  ['hiddenIf="kind" readOnlyIf="kind"', 'x', true, true],
  ['hiddenIfNot="$kind=x" readOnlyIfNot="$kind=x"', 'x', false, false],
  ['hiddenIfNot="$kind=x" readOnlyIfNot="$kind=x"', 'y', true, true],
  ['hiddenIf="$kind=x" hiddenIfNot="kind" readOnly="true"', '', false, true],
  ['hiddenIf="missing" readOnlyIf="missing"', 'x', false, false],
])('%s beside %j hides: %s, locks: %s', async (conditions, kind, isHidden, isReadOnly) => {
  const form = await TestForm.open(text('a', conditions) + text('kind'));
  set(form, { kind });
  const field = form.field('a', AbstractFormField);
  expect([field.shouldBeHidden(form.group), field.shouldBeReadOnly(form.group)]).toEqual([
    isHidden,
    isReadOnly,
  ]);
});

it('hides and shows a field as soon as its condition changes, and keeps what was typed', async () => {
  const form = await TestForm.open(text('a', 'hiddenIf="kind"') + text('kind'));
  const { element, settled } = await form.show('a');
  const isShown = () => element.querySelector('ion-textarea') !== null;
  set(form, { a: 'typed' });
  expect(isShown()).toBe(true);
  set(form, { kind: 'x' });
  await settled();
  expect(isShown()).toBe(false);
  set(form, { kind: '' });
  await settled();
  // The text is held by the control, which outlasts the removed ion-textarea.
  expect(element.querySelector('ion-textarea')).toHaveProperty('value', 'typed');
});

it('says which type of field it does not know', async () => {
  const form = await TestForm.open('<field name="a"/><field name="b" type="Text" hiddenIf="a"/>');
  expect(form.logger.lines.filter(({ level }) => level === 'warn')).toHaveLength(2);
  const { element, settled } = await form.show('b');
  expect(element.textContent).toContain('Unsuporrted Form Field Type: Text');
  set(form, { a: true });
  await settled();
  expect(element.textContent.trim()).toBe('');
});

it('calculates a field from others, and one formula from another', async () => {
  const formula = (equation: string, operands: string) =>
    `formularEquation="${equation}" formularEquationFields="${operands}"`;
  // The stored 99 gives way, because its operands differ from the present ones: 1.5 * 2 = 3, then
  // 3 * 2 = 6. The space in 'hours, rate' makes the second operand count as 0, hence 1.5.
  const form = await TestForm.open(
    text('hours', 'defValue="1,5"') +
      text('rate', 'defValue="2"') +
      text('sum', formula('{1}*{2}', 'hours,rate')) +
      text('twice', formula('{1}*2', 'sum')) +
      text('blank', formula('{1}+{2}', 'hours, rate')) +
      text('circle', formula('{1}+1', 'circle')),
    { stored: { sum: '99' } },
  );
  expect(form.values).toMatchObject({ sum: 3, twice: 6, blank: 1.5 });
  set(form, { hours: '2' });
  expect(form.values).toMatchObject({ sum: 4, twice: 8 });
  set(form, { hours: 'two' });
  expect(form.values['sum']).toBeUndefined();
});

it('restores what was stored, but no empty answers', async () => {
  const form = await TestForm.open(
    text('a', 'defValue="1"') + text('b', 'defValue="2"') + text('constructor', 'defValue="3"'),
    { stored: { a: 'x', b: '' } },
  );
  // An inherited property of the stored object must not pass for a stored answer to the field
  // named constructor.
  expect(form.values).toEqual({ dsk_needsSignature: false, a: 'x', b: '2', constructor: '3' });
});

it('asks for an answer in a row while another value of the row is there', async () => {
  const field = (await TestForm.open(text('a'))).field('a', AbstractFormField);
  // These controls have no parent; the custom checks read the other control directly and need no
  // form.
  const amount = new Control<unknown>('');
  const reason = new Control('', [field.customRequiredIfValidator(amount)]);
  const other = new Control('', [field.customRequiredIfNotValidator(amount)]);
  expect([reason.valid(), other.valid()]).toEqual([true, false]);
  amount.set(0);
  expect([reason.valid(), other.valid()]).toEqual([false, true]);
});

it('reads spans of time and the stem of names', async () => {
  const field = (await TestForm.open(text('sysarpositions'))).field('sysarpositions', AbstractFormField);
  // The minus sign covers the minutes too, 7:15 is 7 + 15/60, and unreadable text gives NaN rather
  // than 0.
  const spans = ['', '-0:30', '7:15', '1,5', 'abc'].map((span) => field.timeSpanToNumber(span));
  expect(spans).toEqual([0, -0.5, 7.25, 1.5, NaN]);
  expect(field.getNameWithoutSysPrefix()).toBe('positions');
});
