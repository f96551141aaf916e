/*
 * Checks the employee rows of time accountings and absences through whole forms: adding,
 * prefilling, counting hours, copying, deleting and reopening. `open` builds a form with one field
 * named rows and fixed lists of employees and work types. Many tests turn on where a value comes
 * from: `updateValue` with false brings what a data task found, while the `stored` argument is
 * what an earlier form left. The two follow different rules.
 */
import { formatISO } from 'date-fns';
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { ActivityType } from '../../../../_model/activity-type';
import { Employee } from '../../../../_model/employee';
import { Worktype } from '../../../../_model/worktype';
import { ActivityTypesService } from '../../../../_services/activity-types/activity-types.service';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { DynFormStateKeys } from '../../../../_services/form-engine/dyn-form-state';
import { ProcessStepsService } from '../../../../_services/process-steps/process-steps.service';
import { ReasonsService } from '../../../../_services/reasons/reasons.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { EmployeeRowsFormField } from './employee-rows-form-field';

/**
 * The second label contains markup, which the question before deleting has to give letter for
 * letter.
 */
const [anna, beat] = [17, 18].map((id) =>
  Employee.fromDto({ id, label: id === 17 ? 'Anna' : '<b>Beat</b>' }),
);
/**
 * One type is an absence and one is not, so absences and time accountings have different first
 * choices.
 */
const worktypes = [
  Worktype.fromDto({ id: 1, label: 'Holiday', shortname: 'H', absenttime: true }),
  Worktype.fromDto({ id: 2, label: 'Assembly', shortname: 'A', absenttime: false }),
];

let alerts: ShownAlerts;
// One test sets the clock, and the others need the real one back.
afterEach(() => vi.useRealTimers());

/**
 * An empty list counts as stored; only undefined opens a new form.
 */
async function open(type: string, attributes = '', stored?: unknown) {
  alerts = new ShownAlerts();
  const employees = {
    team$: new BehaviorSubject([anna, beat]),
    employees$: new BehaviorSubject([]),
    me$: new BehaviorSubject(anna),
  };
  const form = await TestForm.open(`<field name="rows" type="${type}" ${attributes}/>`, {
    stored: stored === undefined ? undefined : { rows: stored },
    providers: [
      { provide: AlertPresenter, useValue: alerts },
      { provide: EmployeeService, useValue: employees },
      { provide: ReasonsService, useValue: { reasons$: new BehaviorSubject([]) } },
      { provide: ProcessStepsService, useValue: { processSteps$: new BehaviorSubject([]) } },
      {
        provide: ActivityTypesService,
        useValue: {
          activityTypes$: new BehaviorSubject([ActivityType.fromDto({ id: 5, label: 'x', name: 'Paint' })]),
        },
      },
      {
        provide: WorktypesService,
        useValue: {
          worktypes$: new BehaviorSubject(worktypes),
          getWorktypeById: ({ kezId }: { kezId: number }) => worktypes.find(({ id }) => id.kezId === kezId),
        },
      },
    ],
  });
  return { form, field: form.field('rows', EmployeeRowsFormField) };
}

// Time accountings skip the absence and begin with Assembly. A filter list goes by short name and
// admits Holiday too, which then comes first. If the filter matches nothing, id and label are both
// empty.
it.each([
  ['manualtimeaccountings', '', { worktypeid: 2, worktype: 'Assembly' }],
  ['manualtimeaccountings', 'worktypesFilterList="H,A"', { worktypeid: 1, worktype: 'Holiday' }],
  ['manualabsences', '', { worktypeid: 1, worktype: 'Holiday' }],
  ['manualabsences', 'worktypesFilterList="X"', { worktypeid: '', worktype: '' }],
])('adds a row to %s with %s that has its first choice', async (type, attributes, chosen) => {
  const { form, field } = await open(type, attributes);
  if (anna) field.addEmployee(anna);
  const row = { kezid: 17, empid: 17, employee: 'Anna', duration: '', comment: '', ...chosen };
  expect(form.values['rows']).toEqual([row]);
  // Checked apart, because `toEqual` does not look at the order of keys.
  expect(Object.keys(field.rows[0]?.raw() ?? {})[0]).toBe('kezid');
  // Storing and reopening must not change the row, neither the numbers nor the empty texts.
  const reopened = await open(type, attributes, [row]);
  expect(reopened.form.values['rows']).toEqual([row]);
});

// The team is filled in when editing starts, so before that a required field without rows is
// invalid.
it('fills in the team once, whatever data tasks bring back', async () => {
  const { form, field } = await open('manualtimeaccountings', 'prefillWithTeam="true" required="true"');
  expect(form.group.valid()).toBe(false);
  form.startEditing();
  // Bringing back the form's own values and starting again must not double the team: two rows, not
  // four.
  field.updateValue(form.values, false);
  form.startEditing();
  expect(field.rows.map((row) => row.valueAt('empid'))).toEqual([17, 18]);
  const stored = await open('manualtimeaccountings', 'prefillWithTeam="true"', [{ empid: 9, duration: 2 }]);
  stored.form.startEditing();
  // Rows that were stored win over both the team and the data task, so employee 9 stays and 4 does
  // not appear.
  stored.field.updateValue({ rows: [{ empid: 4 }] }, false);
  expect(stored.form.values['rows']).toMatchObject([{ empid: 9, duration: 2 }]);
});

// The duration of 8 is dropped because the values are not restored ones; the same call with true
// would be a reopened form.
it('takes from a data task who it is about, not how long they worked', async () => {
  const { form, field } = await open('manualtimeaccountings');
  field.updateValue({ rows: [{ empid: 17, employee: 'Anna', duration: 8 }] }, false);
  expect(form.values['rows']).toMatchObject([{ empid: 17, employee: 'Anna', duration: undefined }]);
});

/**
 * `{2}-{1}` is `to` minus `from`, in hours. The minutes allowed are 0 and 30.
 */
const HOURS = `fieldNames="from,to,hours" fieldTypes="time,time,number" minuteValues="0,30"
  timeAccFormularResultFieldNames="hours" timeAccFormularEquations="{2}-{1}" timeAccFormularEquationFields="from,to"`;

/** Local time, which is what the user sees. */
const at = (hour: number, minute: number) => formatISO(new Date(2026, 0, 5, hour, minute));

it('counts hours from times, which begin with the present one', async () => {
  // Only `Date` is replaced, so timers go on running and waiting still works.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 0, 5, 23, 50) });
  const { form, field } = await open('manualtimeaccountings', HOURS);
  field.add({ from: at(7, 30) }).patch({ to: at(16, 15) });
  // From 7:30 to 16:15 is 8.75 hours. The times given are kept as they are, though 15 is not among
  // the allowed minutes.
  expect(form.values['rows']).toMatchObject([{ hours: 8.75 }]);
  // At 23:50 the next allowed minute is 0, so the new cell begins at midnight of the following
  // day.
  expect(field.add().valueAt('to')).toMatch(/^2026-01-06T00:00:00/);
});

// The times would give 8.75, but opening the form leaves the typed 8. Only moving the end to 15:00
// counts again: 7.5.
it('keeps hours that were typed over the counted ones until a time changes', async () => {
  const times = { from: at(7, 30), to: at(16, 15) };
  const { form, field } = await open('manualtimeaccountings', HOURS, [{ ...times, hours: 8 }]);
  expect(form.values['rows']).toMatchObject([{ hours: 8 }]);
  field.rows[0]?.patch({ to: at(15, 0) });
  expect(form.values['rows']).toMatchObject([{ hours: 7.5 }]);
});

it('keeps hours that were typed in a row of an earlier form, whose pause nobody entered', async () => {
  // Each replacement changes the first match only. The quotes around "from,to" make the last one
  // hit the formula's fields and not the column names.
  const hours = HOURS.replace('from,to,hours"', 'from,to,pause,hours"')
    .replace('time,time,number"', 'time,time,number,number"')
    .replace('{2}-{1}', '{2}-{1}-{3}')
    .replace('"from,to"', '"from,to,pause"');
  const left = await open('manualtimeaccountings', hours);
  left.field.updateValue({ rows: [{ from: at(7, 0) }] }, false);
  left.field.rows[0]?.patch({ hours: 8.5 });
  // Going through JSON drops undefined values as storing does, so the pause is missing from the
  // row and not merely empty.
  const stored = JSON.parse(JSON.stringify(left.form.values['rows'])) as object[];
  const { form, field } = await open('manualtimeaccountings', hours, stored);
  expect(form.values['rows']).toMatchObject([{ hours: 8.5 }]);
  // Once all three are there the formula takes over from the typed 8.5: 16 - 7 - 1 = 8.
  field.rows[0]?.patch({ from: at(7, 0), to: at(16, 0), pause: 1 });
  expect(form.values['rows']).toMatchObject([{ hours: 8 }]);
});

// A list stored empty is an answer, so the data task may not fill it. Being required, it still
// shows the German text for a missing entry.
it('leaves a list empty that was stored so, whatever a data task brings', async () => {
  const { form, field } = await open('manualtimeaccountings', 'required="true"', []);
  field.updateValue({ rows: [{ empid: 17, employee: 'Anna' }] }, false);
  expect(form.values['rows']).toEqual([]);
  const { element } = await form.show('rows', { showValidationErrors: true });
  expect(element.textContent).toContain('Wird benötigt');
});

it('copies and deletes rows, and tells other fields whose they are', async () => {
  const { form, field } = await open('manualtimeaccountings', 'allowCopy="true"');
  for (const employee of [anna, beat]) if (employee) field.addEmployee(employee);
  const { element, settled } = await form.show('rows');
  // Looked up on each call, as the rows change in between. Place 0 copies and place 1 deletes.
  const button = (row: number, place: number) =>
    element.querySelectorAll('app-row')[row]?.querySelectorAll<HTMLElement>('button')[place];
  button(0, 0)?.click();
  await settled();
  // The copy stands right after its original, so Beat moves to the third row.
  expect(form.state.get(DynFormStateKeys.AFFECTED_EMP_IDS)).toEqual([17, 17, 18]);
  button(2, 1)?.click();
  // The question opens some time after the tap, so it is waited for. It names the employee and the
  // work type.
  await vi.waitFor(() => expect(alerts.last.message).toContain('<b>Beat</b> - Assembly löschen'));
  await alerts.tap('Löschen');
  await settled();
  // The shared ids follow the rows on deletion too, and keep the duplicate of 17.
  expect(form.state.get(DynFormStateKeys.AFFECTED_EMP_IDS)).toEqual([17, 17]);
});

// The row has only the id, as text and without a label, so the name shown must be looked up.
it('shows what was chosen in a finished form, and nothing to change it', async () => {
  const { form } = await open('manualabsences', '', [{ empid: 17, employee: 'Anna', worktypeid: '2' }]);
  const { element } = await form.show('rows', { isFormFinished: true });
  expect(element.textContent).toContain('Assembly');
  expect(element.querySelectorAll('button, ion-select, app-kezauto-complete')).toHaveLength(0);
});

// The times would give 8.75, yet the stored null stays: it marks a result that was emptied and is
// not filled again on opening.
it('keeps counted hours that were emptied, where the form is summed up or sent', async () => {
  const times = { from: '2026-01-05T07:30:00+01:00', to: '2026-01-05T16:15:00+01:00' };
  const { form } = await open('manualtimeaccountings', HOURS, [{ ...times, hours: null }]);
  expect(form.values['rows']).toMatchObject([{ hours: null }]);
});
