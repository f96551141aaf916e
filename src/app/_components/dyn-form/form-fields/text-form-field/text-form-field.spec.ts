/*
 * Opens small forms from XML and checks a text field from both ends: the values the form holds and
 * the element the user sees. Typing is simulated by setting the element's value and sending its
 * event, as nothing else tells the form of it. After a change from the form's side a test has to
 * await `settled` before it reads the element again.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { ReadOnlyTextFormField, TextFormField } from './text-form-field';

type Input = HTMLElement & { value: string; disabled: boolean; readonly: boolean };

/**
 * Fails at once where the field shows neither kind of input, so a later check need not handle
 * null.
 */
function inputIn(element: HTMLElement): Input {
  const input = element.querySelector<Input>('ion-input, ion-textarea');
  if (!input) throw new Error('The field shows no input');
  return input;
}

it.each([
  ['multiLine="false"', 'ION-INPUT', 'text', 'text'],
  ['type="decimal" multiLine="false"', 'ION-INPUT', 'number', 'decimal'],
  ['type="numeric" multiLine="false"', 'ION-INPUT', 'number', 'numeric'],
  ['type="numeric"', 'ION-TEXTAREA', undefined, 'numeric'],
])('offers for %s the keyboard of its kind', async (attributes, element, type, inputMode) => {
  // An element may not have the same attribute twice. Where the attributes bring their own type,
  // the leading type="text" is cut out: with type="decimal" the field becomes name="a"
  // type="decimal". Without a second type nothing matches, and the default stays.
  const form = await TestForm.open(
    `<field type="text" name="a" ${attributes}/>`.replace(/type="text" (.*type=)/, '$1'),
  );
  const input = inputIn((await form.show('a')).element);
  // Reads properties, not attributes. The text area has no `type`, hence the undefined in its row.
  expect([input.tagName, Reflect.get(input, 'type'), Reflect.get(input, 'inputmode')]).toEqual([
    element,
    type,
    inputMode,
  ]);
});

it('takes what is typed, and shows what the form changes', async () => {
  const form = await TestForm.open('<field type="text" name="remark" defValue="old"/>');
  const { element, settled } = await form.show('remark');
  const input = inputIn(element);
  expect(input.value).toBe('old');
  input.value = 'typed';
  input.dispatchEvent(new CustomEvent('ionInput'));
  expect(form.values).toMatchObject({ remark: 'typed' });
  form.field('remark', TextFormField).control?.set('changed');
  await settled();
  expect(input.value).toBe('changed');
});

it('shows a stored text again, but the default of a text that nobody can change', async () => {
  // 'free' keeps the stored text over its default, and 'fixed' takes today's default over what was
  // stored. 'other' gets its default from another form, so the stored value counts there. 'none'
  // finds nothing and ends as an empty text.
  const form = await TestForm.open(
    `<field type="text" name="free" defValue="#curDate"/>
     <field type="readonlytext" name="fixed" defValue="#curDate"/>
     <field type="readonlytext" name="other" defValue="#form.REPORT.remark"/>
     <field type="text" name="none" defValue="#form.REPORT.none"/>`,
    { placeholders: { '#curDate': '05.03.2025' }, stored: { free: 'old', fixed: 'old', other: 'theirs' } },
  );
  expect(form.values).toMatchObject({ free: 'old', fixed: '05.03.2025', other: 'theirs', none: '' });
  const { element } = await form.show('fixed');
  expect(inputIn(element)).toMatchObject({ readonly: true, disabled: false });
  // The false says that the value is not a restored one, so even a read-only field takes it.
  form.field('fixed', ReadOnlyTextFormField).updateValue({ fixed: 'from a data task' }, false);
  expect(form.values).toMatchObject({ fixed: 'from a data task' });
});

// With a label the message starts with it. Without one the sentence stands alone, but a field with
// a condition is called by its name, here 'a'.
it.each([
  ['label="Remark"', 'Remark * wird benötigt.'],
  ['', 'Wird benötigt.'],
  ['label="Remark" hiddenIfNot="b"', 'Remark * wird benötigt.'],
  ['hiddenIfNot="b"', 'a wird benötigt.'],
])('says that a required field %s is empty', async (label, message) => {
  const form = await TestForm.open(`<field type="text" name="a" required="true" ${label}/>`);
  const { element, settled } = await form.show('a', { showValidationErrors: true });
  expect(element.querySelector('p')?.textContent.trim()).toBe(message);
  form.field('a', TextFormField).control?.set('x');
  await settled();
  expect(element.querySelector('p')).toBeNull();
});

// A 0 is a value and must appear, while an empty text hides the label as well.
it.each([
  ['type="text"', '0', 'Amount0'],
  ['type="text"', '', ''],
  ['type="hidden"', 'x', ''],
])('shows of %s with "%s" in the summary "%s"', async (type, value, expected) => {
  const form = await TestForm.open(`<field ${type} name="a" label="Amount" defValue="${value}"/>`);
  const { element } = await form.show('a', { isPreview: true });
  expect(element.textContent.trim()).toBe(expected);
});
