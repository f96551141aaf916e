/*
 * Opens a form with a single workdone field and checks its values, validity and display. Alerts
 * are caught by a stand-alone presenter that is renewed with every opened form, so that a test can
 * read the question and tap its answer.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { WorkdoneFormField } from './workdone-form-field';

let alerts: ShownAlerts;

/**
 * Without stored rows the field begins with its own empty row; an empty array counts as stored.
 */
async function open(stored?: unknown, attributes = 'required="true"') {
  alerts = new ShownAlerts();
  const form = await TestForm.open(`<field name="done" type="workdone" ${attributes}/>`, {
    stored: stored === undefined ? undefined : { done: stored },
    providers: [{ provide: AlertPresenter, useValue: alerts }],
  });
  return { form, field: form.field('done', WorkdoneFormField) };
}

it.each([
  [[], true],
  [[{ workdone: 'Painted', amount: '2,5' }, {}], true],
  [[{ workdone: 'Painted', amount: '' }], false],
  [[{ amount: '1' }], false],
])('takes of the two values of a row none or both: %j', async (rows, isValid) => {
  const { form } = await open(rows);
  expect([form.values['done'], form.group.valid()]).toEqual([rows, isValid]);
  // The same rows are valid when the field is not required, since the check on the sibling then
  // does nothing.
  expect((await open(rows, '')).form.group.valid()).toBe(true);
});

it('takes rows of a data task for its empty row, and never its own', async () => {
  const { form, field } = await open();
  expect(form.values['done']).toEqual([{}]);
  // An empty row from the task leaves the field untouched, so the next reply is still taken. After
  // "Swept" both later updates are ignored.
  field.updateValue({ done: [{}] }, false);
  field.updateValue({ done: [{ workdone: 'Swept', amount: '1' }] }, false);
  field.updateValue(form.values, false);
  field.updateValue({ done: [{ workdone: 'Other', amount: '1' }] }, false);
  expect(form.values['done']).toEqual([{ workdone: 'Swept', amount: '1' }]);
});

it('asks before it deletes a row, and empties the last one', async () => {
  const { form } = await open([
    { workdone: '<b>Oak</b>', amount: '1' },
    { workdone: 'Elm', amount: '2' },
  ]);
  const { element, settled } = await form.show('done');
  // The first button is tapped each time: once Oak is gone, Elm is the first row.
  for (const name of ['<b>Oak</b>', 'Elm']) {
    element.querySelector<HTMLElement>('[role=row] button')?.click();
    await vi.waitFor(() => expect(alerts.last.message).toContain(` "${name}"`));
    await alerts.tap('Löschen');
    await settled();
  }
  // Nulls show that the last row was patched and not removed.
  expect(form.values['done']).toEqual([{ workdone: null, amount: null }]);
});

it('shows the hours with their unit in the summary', async () => {
  const { form } = await open([{ workdone: 'Elm', amount: '2,5' }]);
  const { element } = await form.show('done', { isPreview: true });
  expect(element.textContent).toContain('2,5Stunden');
  expect(element.querySelectorAll('input, textarea, button, ion-button')).toHaveLength(0);
});
