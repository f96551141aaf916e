import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../../testing/day-device';
import { ShownAlerts } from '../../../../testing/shown-alerts';
import { DynForm } from '../../../_model/dyn-form';
import type { JobSection } from '../../../_model/job-section';
import { AlertPresenter } from '../../alert/alert-presenter';
import { GeneralClientStateService } from '../../client-state/general-client-state.service';
import { DynFormsService } from '../../dyn-forms/dyn-forms.service';
import { JobSectionsZivadOervice } from '../../job-section/job-sections-zivad-oervice';
import type { KEZAction } from '../../../_model/kez-action';
import { ActionPreconditions } from './action-preconditions';

/**
 * The parent key is left out entirely for a section without a parent, rather than being set to
 * undefined.
 */
const section = (id: number, label: string, level: number, parent?: number) => ({
  ...{ id, label, name: label, level: `LEVEL_${level}`, servicejob: { id: 500 } },
  ...(parent && { parentjobsection: { id: parent } }),
});
/**
 * House contains Floor, Floor contains Room and Room contains Socket, so levels 1 to 4 form one
 * chain. Shed has no children, and the parent of Lost room, 99, is not in the list.
 */
const SECTIONS = [
  section(1, 'House', 1),
  section(2, 'Shed', 1),
  section(3, 'Floor', 2, 1),
  section(4, 'Room', 3, 3),
  section(5, 'Socket', 4, 4),
  section(6, 'Lost room', 3, 99),
];
const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };

/**
 * The first two forms name their object type in the form data; Signature names none.
 */
const FORMS = [
  { id: 5, name: 'Vehicle check', formdata: '<form targetRef="kez/Tour"/>' },
  { id: 7, name: 'Report', formdata: '<form targetRef="kez/ServiceJob"/>' },
  { id: 8, name: 'Signature', formdata: '<form/>' },
].map((record) => DynForm.fromDto({ ...record, label: record.name }));

describe('before an action runs', () => {
  let backend: Backend;
  let alerts: ShownAlerts;
  let state: GeneralClientStateService;
  // Entries have the shape "7 kez/ServiceJob", form id and object type, so a form finished for one
  // type still counts as open for another.
  let finished: string[];
  let executed: KEZAction[];

  // One backend serves all tests, while the device, the alerts and both lists are new for each.
  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    alerts = new ShownAlerts();
    finished = [];
    executed = [];
    const device = new DayDevice(backend, [
      { provide: AlertPresenter, useValue: alerts },
      {
        provide: DynFormsService,
        useValue: {
          getDynFormById: (id) => FORMS.find((form) => form.id.kezId === id?.kezId),
          isFormFinished: async ({ id }, targetRef) => finished.includes(`${id.kezId} ${targetRef}`),
        } satisfies Partial<DynFormsService>,
      },
    ]);
    device.restart();
    state = await device.get(GeneralClientStateService);
    // The sections are stored before the job is selected, so they are there once a test starts an
    // action.
    await (await device.get(JobSectionsZivadOervice)).updateJobSections(SECTIONS);
    await state.setServicejobId(JOB);
  });

  afterAll(() => backend.close());

  /** Like the interpreter. */
  async function execute(action: KEZAction): Promise<void> {
    // Passes itself on as the way to run actions, so whatever an alert button starts is checked
    // again and recorded here as well.
    if (await TestBed.inject(ActionPreconditions).canPerformAction(action, execute)) executed.push(action);
  }
  const start = (conditions: Partial<KEZAction>) => execute({ type: 'action', target: 'x', ...conditions });
  const choices = () => (alerts.last.inputs ?? []).map(({ label }) => label);
  const pick = (label: string) =>
    (alerts.last.inputs ?? []).find((input) => input.label === label)?.value as JobSection;
  const enter = (kezId: number | undefined) =>
    state.setJobSectionId(kezId ? { kezId, objRef: 'kez/JobSection' } : undefined);
  // The action goes on after a tap without the test holding its promise, so the tests have to poll
  // for the result.
  const hasRun = () => vi.waitFor(() => expect(executed).toHaveLength(1));

  // The word none means that no alert comes and the action runs at once; an empty list means an
  // alert that stops the action but has nothing to choose. With LEVEL_2_OR_HIGHER, Room at level 3
  // passes, House is offered its child Floor, and Shed gets the empty list. The row with
  // constructor uses a name that plain objects inherit, and it must not count as a level that is
  // met.
  it.each<[level: string | undefined, current: number | undefined, offered: string[] | 'none']>([
    [undefined, undefined, ['House', 'Shed']],
    [undefined, 1, 'none'],
    ['LEVEL_2_OR_HIGHER', 4, 'none'],
    ['LEVEL_2_OR_HIGHER', 1, ['Floor']],
    ['LEVEL_2_OR_HIGHER', 2, []],
    ['LEVEL_4_OR_HIGHER', 4, ['Socket']],
    ['LEVEL_4', 3, ['Room']],
    ['LEVEL_3', 4, 'none'],
    ['LEVEL_1', 6, ['House', 'Shed']],
    ['HIGHEST', undefined, ['House', 'Shed']],
    ['HIGHEST', 2, 'none'],
    ['constructor', 5, []],
  ])('with the level %s asked and the section %s current, it offers %o', async (level, current, offered) => {
    await enter(current);
    await start({ requireJobSection: true, ...(level && { requiredJobSectionLevel: level }) });
    expect(executed).toHaveLength(offered === 'none' ? 1 : 0);
    if (offered !== 'none') expect(choices()).toEqual(offered);
  });

  it('lets the user go up to the section that an exact level needs', async () => {
    await enter(5);
    // Socket is at level 4, so going up its chain to level 2 ends at Floor, whose id is 3.
    await start({ requireJobSection: true, requiredJobSectionLevel: 'LEVEL_2' });
    expect(alerts.last.message).toContain('House | Floor | Room | Socket');
    expect(alerts.last.backdropDismiss).toBe(false);
    await alerts.tap('Weiter');
    await hasRun();
    expect(state.theState.value?.jobSectionId?.kezId).toBe(3);
  });

  it('asks nothing of a job without sections', async () => {
    // All the sections belong to job 500, so job 501 has none and even a required level cannot
    // hold the action back.
    await state.setServicejobId({ ...JOB, kezId: 501 });
    await start({ requireJobSection: true, requiredJobSectionLevel: 'LEVEL_4' });
    expect(executed).toHaveLength(1);
  });

  it('offers more precise sections until the user goes on', async () => {
    const action: KEZAction = { type: 'action', target: 'x', alwaysAskHigherJobSectionIfAvailable: true };
    await execute(action);
    await alerts.tap('Abschnitt wählen', pick('House') as unknown as Record<string, unknown>);
    await vi.waitFor(() => expect(choices()).toEqual(['Floor']));
    // Floor is picked, but the button for going on with the current section ignores the pick, so
    // the state stays at House with id 1.
    await alerts.tap(
      'Mit aktuellem Abschnitt fortfahren',
      pick('Floor') as unknown as Record<string, unknown>,
    );
    await hasRun();
    expect(state.theState.value?.jobSectionId?.kezId).toBe(1);
  });

  it('warns of each condition that concerns forms, and opens them', async () => {
    // Form 7 is done, which leaves 5 open among the required forms and 8 open in the list of which
    // one is needed.
    finished = ['7 kez/ServiceJob'];
    await start({
      requiredFormIds: [5, 7],
      requiredFormRefs: ['kez/Tour'],
      requireAtLeastOneFormIdOfList: [8],
      requireAtLeastOneFormIdOfListType: 'error',
    });
    expect(alerts.last.header).toBe('Warnung');
    await alerts.tap('Vehicle check öffnen');
    await hasRun();
    // Only the form has run so far: opening it goes through execute as an action of its own, and
    // the first action is still held back.
    expect(executed).toEqual([{ type: 'form', target: '5', params: { targetRef: 'kez/Tour' } }]);

    // The first alert is still the last one shown. Going on skips the required forms, and then the
    // second condition stops the action as an error, which offers no way past it.
    await alerts.tap('Trotzdem fortfahren');
    await vi.waitFor(() => expect(alerts.last.header).toBe('Fehler'));
    expect(alerts.lastButtons.map(({ text }) => text)).not.toContain('Trotzdem fortfahren');
    expect(executed).toHaveLength(1);
  });

  it('keeps the object types of the other forms when the user goes on without one of a choice', async () => {
    // Form 5 is finished for tours only. If going on without 7 or 8 lost the object types, form 5
    // would be asked for again, and the count of one alert rules that out.
    finished = ['5 kez/Tour'];
    await start({
      requiredFormIds: [5],
      requiredFormRefs: ['kez/Tour'],
      requireAtLeastOneFormIdOfList: [7, 8],
    });
    await alerts.tap('Trotzdem fortfahren');
    await hasRun();
    expect(alerts.alerts).toHaveLength(1);
  });
});
