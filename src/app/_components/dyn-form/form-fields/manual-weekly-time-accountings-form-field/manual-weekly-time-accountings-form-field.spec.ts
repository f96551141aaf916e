/*
 * Checks the weekly time accounting field inside a real test form, with the services behind it
 * replaced by fixed data. Each test opens a form through open(), changes it through the model or
 * by clicks in the rendered view, and compares the values that the form would send. The fixed data
 * matter for the expected results: Anna is the user, the team is Carla and Anna in this order, and
 * Beat is in no team. Expected work types and jobs come from the same lists.
 */
import { BehaviorSubject } from 'rxjs';
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { Employee } from '../../../../_model/employee';
import { Servicejob } from '../../../../_model/servicejob';
import { Worktype } from '../../../../_model/worktype';
import { ActivityTypesService } from '../../../../_services/activity-types/activity-types.service';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { EmployeeService } from '../../../../_services/employee/employee.service';
import { restoreAsEntered } from '../../../../_services/form-engine/form-group';
import { ProcessStepsService } from '../../../../_services/process-steps/process-steps.service';
import { ReasonsService } from '../../../../_services/reasons/reasons.service';
import { ServicejobsService } from '../../../../_services/servicejobs/servicejobs.service';
import { WorktypesService } from '../../../../_services/worktypes/worktypes.service';
import { Choice as PickerChoice, PickerService } from '../../../../_services/picker/picker.service';
import { ManualWeeklyTimeAccountingsFormField } from './manual-weekly-time-accountings-form-field';

const employee = (id: number, label: string) => Employee.fromDto({ id, label });
const [anna, beat, carla] = [employee(1, 'Anna'), employee(2, 'Beat'), employee(3, 'Carla')];
const worktypes = [
  Worktype.fromDto({ id: 11, label: 'Assembly', shortname: 'A', absenttime: false }),
  Worktype.fromDto({ id: 12, label: 'Holiday', shortname: 'H', absenttime: true }),
];

/**
 * Renewed by each open(), so a test sees only the alerts of the form it opened last.
 */
let alerts: ShownAlerts;

/** @param picked the title of the row that the user taps in a list */
async function open(attributes: string, stored?: object, picked?: string) {
  // Without a picked title no row is found, which stands for a user who leaves the list without
  // choosing. pick gives the whole row, choose only its id.
  const tapped = ({ rows }: PickerChoice) => rows().find(({ title }) => title === picked);
  alerts = new ShownAlerts();
  const form = await TestForm.open(
    `<field name="sysarweek" type="manualweeklytimeaccountings" ${attributes}/>`,
    {
      stored: stored && { ...stored },
      providers: [
        { provide: AlertPresenter, useValue: alerts },
        {
          provide: PickerService,
          useValue: { pick: tapped, choose: (choice: PickerChoice) => tapped(choice)?.id },
        },
        {
          provide: EmployeeService,
          useValue: {
            team$: new BehaviorSubject([carla, anna]),
            employees$: new BehaviorSubject([beat]),
            me$: new BehaviorSubject(anna),
          },
        },
        { provide: ReasonsService, useValue: { reasons$: new BehaviorSubject([]) } },
        { provide: ProcessStepsService, useValue: { processSteps$: new BehaviorSubject([]) } },
        { provide: ActivityTypesService, useValue: { activityTypes$: new BehaviorSubject([]) } },
        {
          provide: ServicejobsService,
          useValue: {
            servicejobs$: new BehaviorSubject([
              Servicejob.fromDto({ id: 500, label: 'J500' }),
              Servicejob.fromDto({ label: 'Made here' }),
            ]),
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
    },
  );
  return { form, field: form.field('sysarweek', ManualWeeklyTimeAccountingsFormField) };
}

/**
 * The day behind the "#" is optional: sa stays hidden until the user asks for it. Semicolons in a
 * label part the texts for the controls of one cell, here the three of fromto.
 */
const WORK = `colNames="mo#sa" colLabels="Mo#Sa" rowFieldNames="job" rowFieldTypes="servicejobselect" rowFieldLabels="Job"
  cellFieldNames="work,worktypeid,worktype,rest" cellFieldTypes="fromto,selectworktype,hiddenworktypelabel,remainingabsence"
  cellFieldLabels="From;To;Hours,Work type,,Absence" cellFieldRequired="false,true" allowCompletionAid="true"`;
const names = (field: ManualWeeklyTimeAccountingsFormField) =>
  field.rows.map((row) => row.valueAt('employee')).join('');

it('stores a row with its choices, comes back as it was left, and ignores what a data task returns of it', async () => {
  const { form, field } = await open(WORK);
  field.addEmployee(beat);
  // The first entry of the work types is chosen in advance, its id and its label in two cells. The
  // remaining absence gets no such start and keeps the -1 of its own control.
  const day = { worktypeid: 11, worktype: 'Assembly', rest_absence: -1, rest_absencelabel: null };
  const empty = { work_from: null, work_to: null, work_hours: null, ...day };
  const row = { kezid: 2, empid: 2, employee: 'Beat', job_id: -1, job_label: null };
  expect(form.values).toMatchObject({
    sysarweek: [{ ...row, days: { mo: empty, sa: empty } }],
    week_optionals_visible: false,
  });
  // The end is missing, so computing the hours would give null. That the 3 comes back shows that
  // an entered number outlasts the reopening.
  field.rows[0]?.get('days.mo')?.patch({ work_from: '2026-01-05T07:20:00+01:00', work_hours: 3 });
  field.updateValue(form.values, false);
  // Turned to true, unlike the false above, so the comparison also proves that the flag is
  // restored and not just at its start value.
  const again = await open(WORK, { ...form.values, week_optionals_visible: true });
  expect(again.form.values).toEqual({ ...form.values, week_optionals_visible: true });
});

// No cell field is named here, so the default one, amount, is used.
it('counts an entered 0 where the form is checked, summed up or sent', async () => {
  const { form, field } = await open('cellFieldRequired="true" colNames="mo" colLabels="Mo"');
  field.addEmployee(beat);
  field.rows[0]?.get('days.mo')?.patch({ amount: 0 });
  const stored = form.values;
  // Puts the stored values back as they were entered: the 0 stays a 0 and satisfies the required
  // cell.
  restoreAsEntered(form.fields, form.group, stored);
  expect([form.values, form.group.valid()]).toEqual([stored, true]);
  // Here the row is built anew from the values. createCellControls takes a 0 for none and starts
  // with null, so the same required cell is now empty.
  field.updateValue(stored, true);
  expect(form.group.valid()).toBe(false);
});

// Only the times of day count. 16.5 - 8 gives 8.5, 8 - 7.33 is rounded to 0.67, and 6 - 22 gives
// -16 although the end lies on the next day.
it.each([
  ['08:00', '16:30', 8.5],
  ['07:20', '08:00', 0.67],
  ['22:00', '06:00', -16],
  ['08:00', '', null],
])('counts the hours from %s to "%s"', async (from, to, hours) => {
  const { field } = await open('cellFieldNames="n" cellFieldTypes="badweather"');
  field.addEmployee(beat);
  const day = field.rows[0]?.get('days.mo');
  // An empty end is passed on as the empty text, which is no time, and the hours become null.
  day?.patch({ n_from: `2026-03-29T${from}:00`, n_to: to && `2026-03-30T${to}:00`, n_parttime: true });
  expect(day?.valueAt('n_hours')).toBe(hours);
  // Part time was set with the times above; setting the whole day has to take it back.
  day?.patch({ n_allday: true });
  expect(day?.raw()).toMatchObject({ n_allday: true, n_parttime: false });
});

// By default Carla comes first, Anna as the user goes above her, and both rows of Beat go to the
// end. Sorted by name, Beat lands before Carla, and his second row directly behind his first.
it.each([
  ['', 'AnnaCarlaBeatBeat'],
  ['appOwnerAlwaysOnTop="false"', 'CarlaAnnaBeatBeat'],
  ['sortEmployeesAlphabetically="true"', 'AnnaBeatBeatCarla'],
  ['groupEmployees="false" appOwnerAlwaysOnTop="false"', 'CarlaAnnaBeatBeat'],
  ['isRef="true"', 'BeatBeat'],
])('begins with the team and places new rows with %s', async (attributes, order) => {
  const { form, field } = await open(`prefillWithTeam="true" ${attributes}`);
  form.startEditing();
  // Starting a second time must not propose the team again.
  form.startEditing();
  field.addEmployee(beat);
  field.addEmployee(beat);
  expect(names(field)).toBe(order);
});

it('takes from a data task the employees and the cells meant for it, behind the present rows', async () => {
  const { field } = await open(
    'colNames="mo" cellFieldNames="a,b" cellFieldPrefill="true,false" rowFieldNames="note"',
  );
  field.addEmployee(anna);
  // The note is a row field and b is not marked for prefilling, so both have to arrive as null
  // although the task delivers them.
  const rows = [{ empid: 2, employee: 'Beat', note: 'x', days: { mo: { a: 5, b: 6 } } }];
  field.updateValue({ sysarweek: rows }, false);
  // A second delivery comes too late: employee 3 must not appear.
  field.updateValue({ sysarweek: [{ empid: 3 }] }, false);
  expect(field.rows.map((row) => row.raw())).toMatchObject([
    { empid: 1 },
    { empid: 2, employee: 'Beat', note: null, days: { mo: { a: 5, b: null } } },
  ]);
});

// Anna's a is empty and is copied as such, over Beat's 6. When only a is to be copied, Beat keeps
// his b of 7; the unknown name has no effect.
it.each([
  ['', { a: null, b: 2 }],
  ['completionAidCopyAttributes="a,unknown"', { a: null, b: 7 }],
])('copies a day of the first row to all, with %s', async (attributes, expected) => {
  const { form, field } = await open(
    `colNames="mo,di" colLabels="Mo,Di" cellFieldNames="a,b" allowCompletionAid="true" ${attributes}`,
  );
  const { element } = await form.show('sysarweek');
  const aid = element.querySelector<HTMLElement>('[role=columnheader] button');
  // Without rows there is nothing to copy, so this click must not raise a question.
  aid?.click();
  expect(alerts.alerts).toHaveLength(0);
  field.addEmployee(anna);
  field.addEmployee(beat);
  field.rows[0]?.get('days.mo')?.patch({ b: 2 });
  // The 8 on the other day shows that only the chosen day is overwritten.
  field.rows[1]?.get('days')?.patch({ mo: { a: 6, b: 7 }, di: { a: 8 } });
  aid?.click();
  // The question appears some time after the click. It names the day and the employee whose row is
  // the source, and nothing is copied before the answer.
  await vi.waitFor(() => expect(alerts.last.message).toContain('Mo vom Mitarbeiter Anna'));
  await alerts.tap('Überschreiben');
  expect(field.rows[1]?.valueAt('days')).toMatchObject({ mo: expected, di: { a: 8 } });
});

it('shows optional days on demand, lets a job be picked, and says under each cell field that a day lacks something', async () => {
  const { form, field } = await open(WORK, undefined, 'J500');
  field.addEmployee(beat);
  const { element, settled } = await form.show('sysarweek', { showValidationErrors: true });
  const days = () => element.querySelectorAll('.day').length;
  expect(days()).toBe(1);
  element.querySelector<HTMLElement>('[aria-expanded]')?.click();
  element.querySelector<HTMLElement>('.name app-cell button')?.click();
  await settled();
  expect(days()).toBe(2);
  expect(form.values['sysarweek']).toMatchObject([{ job_id: 500, job_label: 'J500' }]);
  // Work type 11 was chosen in advance on both days; taking it from mo makes this one day invalid.
  field.rows[0]?.get('days.mo')?.patch({ worktypeid: null });
  await settled();
  // One message for each of the four cell fields of mo. The other day still has its work type and
  // adds none.
  expect(element.querySelectorAll('.day.invalid .app-error')).toHaveLength(4);
});

// A job without an id is sent as -1 with its label. "Job" in the plain list gives -1 without a
// label, "---" in the modal one null for both.
it.each([
  { type: 'servicejobselect', picked: 'Job', sent: { job_id: -1, job_label: null } },
  { type: 'servicejobselect', picked: 'Made here', sent: { job_id: -1, job_label: 'Made here' } },
  { type: 'servicejobselect', picked: undefined, sent: { job_id: 7, job_label: 'J7' } },
  { type: 'servicejobselectmodal', picked: '---', sent: { job_id: null, job_label: null } },
  { type: 'servicejobselectmodal', picked: 'Made here', sent: { job_id: -1, job_label: 'Made here' } },
  { type: 'servicejobselectmodal', picked: undefined, sent: { job_id: 7, job_label: 'J7' } },
])('gives a row the job that is picked from a $type: $picked', async ({ type, picked, sent }) => {
  // Job 7 is not among the jobs on offer, so its label can only survive if leaving the list
  // changes nothing.
  const stored = { sysarweek: [{ empid: 2, employee: 'Beat', job_id: 7, job_label: 'J7' }] };
  const { form } = await open(WORK.replace('servicejobselect', type), stored, picked);
  const { element, settled } = await form.show('sysarweek');
  element.querySelector<HTMLElement>('.name app-cell button')?.click();
  await settled();
  expect(form.values['sysarweek']).toMatchObject([sent]);
});

it('reads out all days in the summary, with what was chosen and nothing to change it', async () => {
  // Only the ids 11 and 12 are stored, so "Assembly" and "Holiday" have to be found through the
  // work types.
  const mo = { work_from: '2026-01-05T07:00:00', work_hours: 8, worktypeid: 11, rest_absence: 12 };
  const { form } = await open(WORK, { sysarweek: [{ empid: 2, employee: 'Beat', days: { mo } }] });
  const { element } = await form.show('sysarweek', { isPreview: true });
  // The summary includes the optional day without any click to unfold it.
  expect(element.querySelectorAll('.day')).toHaveLength(2);
  for (const text of ['Beat', 'From', '07:00', 'Assembly', 'Holiday'])
    expect(element.textContent).toContain(text);
  expect(element.querySelectorAll('button, ion-select, app-kezauto-complete')).toHaveLength(0);
});

it('keeps a stored form that is finished as it was sent, zeros included', async () => {
  const { form, field } = await open('colNames="mo"');
  const sent = [{ empid: 2, employee: 'Beat', days: { mo: { amount: 0 } } }];
  // The row has to exist before the patch, which sets values on present controls. Set this way,
  // the 0 is not turned into null as it is when a cell is created from it.
  field.makeRoomFor({ sysarweek: sent });
  form.group.patch({ sysarweek: sent });
  expect(form.values['sysarweek']).toEqual(sent);
});

it('marks the job that a row still needs', async () => {
  const { form, field } = await open(`${WORK} rowFieldRequired="true"`);
  field.addEmployee(beat);
  const { element } = await form.show('sysarweek', { showValidationErrors: true });
  // A new row starts with job_id -1 but job_label null, and the required label alone is enough to
  // make it invalid.
  expect(field.rows[0]?.valid()).toBe(false);
  expect(element.querySelector('.name .app-error')?.textContent).toBe('Job');
});
