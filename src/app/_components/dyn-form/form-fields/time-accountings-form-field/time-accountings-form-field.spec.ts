/*
 * Feeds the field replies like those of a data task and checks which job's times end up in the
 * form and on the page. Replies without times have to raise an error.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { TimeAccountingsFormField } from './time-accountings-form-field';

async function open() {
  const form = await TestForm.open('<field name="times" type="timeaccountings"/>');
  return { form, field: form.field('times', TimeAccountingsFormField) };
}

/**
 * `other` belongs to no column, so it must not reach the form.
 */
const job = (...names: string[]) => ({ timeaccountings: names.map((empstr) => ({ empstr, other: 1 })) });

// An object lists integer keys in ascending order and other keys as inserted. So 17 comes after 5
// although it is written first, and 'a' comes after 'b'.
it.each([
  [{ 17: job('Anna'), 5: job('Beat') }, 'Anna'],
  [{ b: job('Anna'), a: job('Beat') }, 'Beat'],
])('shows the times of the last job, and what comes next in their place', async (servicejobs, name) => {
  const { form, field } = await open();
  // Two old rows go first, to prove that the next reply replaces them and does not add to them.
  // The list that follows must be ignored.
  field.updateValue({ timeaccountings: { servicejobs: { 1: job('Old', 'Old') } } }, false);
  field.updateValue({ timeaccountings: { servicejobs } }, false);
  field.updateValue({ timeaccountings: [{ empstr: 'stored' }] }, true);
  expect(form.values['times']).toEqual([{ empstr: name }]);
  const { element } = await form.show('times', { isFormFinished: true });
  const headings = [...element.querySelectorAll('[role=columnheader]')].map(({ textContent }) => textContent);
  expect(headings.map((text) => text.trim())).toEqual(['Mitarbeiter', 'Datum', 'Beginn', 'Ende', 'Dauer']);
  expect(element.textContent).toContain(name);
});

// An empty object is truthy, so these replies get past the check for a missing one and fail at the
// missing rows.
it.each([{}, { servicejobs: {} }, { servicejobs: { 1: {} } }])('refuses the reply %j', async (reply) => {
  const { field } = await open();
  expect(() => field.updateValue({ timeaccountings: reply }, false)).toThrow('no times');
});
