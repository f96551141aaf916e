/*
 * Checks which stored and default values tick a box, when the box keeps a form from being
 * distributed, and when it counts as answered. Each test opens a form with a single checkbox named
 * a and reads the form's values or the field itself.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { CheckboxFormField } from './checkbox-form-field';

const open = (attributes: string, stored = {}) =>
  TestForm.open(`<field type="checkbox" name="a" ${attributes}/>`, { stored });

// Stored values go before the default, even when false. The number 1 ticks the box, but the text
// "true" does not, and a default counts only in lower case.
it.each([
  ['defValue="true"', {}, true],
  ['defValue="True"', {}, false],
  ['defValue="true"', { a: false }, false],
  ['', { a: true }, true],
  ['', { a: 1 }, true],
  ['', { a: 'true' }, false],
])('of %s with %o stored is ticked: %s', async (attributes, stored, expected) => {
  expect((await open(attributes, stored)).values).toMatchObject({ a: expected });
});

it('is unticked by a data task that does not know it', async () => {
  const form = await open('defValue="true"');
  form.field('a', CheckboxFormField).updateValue({});
  expect(form.values).toMatchObject({ a: false });
});

it.each([
  ['', false, false],
  ['abortsDistribution="true"', false, true],
  ['abortsDistribution="true" abortsIfChecked="true"', true, false],
])(
  'with %s keeps the form from being distributed: ticked %s, else %s',
  async (attributes, ticked, unticked) => {
    const field = (await open(attributes)).field('a', CheckboxFormField);
    expect(field.shouldAbortDistribution()).toBe(unticked);
    field.control?.set(true);
    expect(field.shouldAbortDistribution()).toBe(ticked);
  },
);

it('must be ticked and, where the user writes its text, have one', async () => {
  // The label is stored as shown, with the star of a required field.
  const form = await open('label="Clean" required="true" freeLabel="true" freeLabelPlaceholder="To do"');
  expect(form.values).toMatchObject({ a: false, a_label: 'Clean *' });
  const { element, settled } = await form.show('a', { showValidationErrors: true });
  expect(element.querySelector('[role=alert]')).not.toBeNull();
  element
    .querySelector('ion-checkbox')
    ?.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: true } }));
  await settled();
  expect(element.querySelector('[role=alert]')).toBeNull();
  expect(form.group.valid()).toBe(true);
  // The box is still ticked here, so the empty text alone makes the form invalid.
  form.field('a', CheckboxFormField).labelControl.set('');
  await settled();
  expect(form.group.valid()).toBe(false);
  expect(element.querySelector('ion-checkbox')?.ariaLabel).toBe('To do');
});
