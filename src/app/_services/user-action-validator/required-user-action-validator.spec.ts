/*
 * Runs the check of required user actions as a whole, from the published list of actions to the
 * alerts a user would answer. Each test puts its tour, job or section into the client state, sets
 * what the outbox and the forms service report, and then calls `trigger`. The promise it returns
 * stays open while a warning waits, so the tests tap a button before they await it. The stubs read
 * the shared variables when they are called, so a value may change between two triggers of one
 * test.
 */
import { importProvidersFrom } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { addDays, startOfDay, startOfToday, subDays } from 'date-fns';
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { DynForm } from '../../_model/dyn-form';
import { RemoteAction } from '../../_model/remote-action';
import { RequiredUserAction, RequiredUserActionLevel } from '../../_model/required-user-action';
import { Servicejob } from '../../_model/servicejob';
import { Tour } from '../../_model/tour';
import { AlertPresenter } from '../alert/alert-presenter';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { DynFormsService } from '../dyn-forms/dyn-forms.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { LoadingService } from '../loading/loading.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { RequiredUserActionsZivadOervice } from '../required-user-actions/required-user-actions-zivad-oervice';
import { RequiredUserActionsModule } from '../required-user-actions/required-user-actions.module';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { RequiredUserActionValidatorModule } from './required-user-action-validator.module';
import { RequiredUserActionValidatorService } from './required-user-action-validator.service';

const { END_TOUR, END_SERVICEJOB } = RequiredUserActionLevel;
/**
 * Soft and without params unless told otherwise, so that any photo at all would fulfil it. Tests
 * spread over the result to change the level, the type or the params.
 */
const photo = (restriction = 'soft', params = {}): RequiredUserAction => ({
  ...{ level: END_SERVICEJOB, type: 'photodoc', restriction, params },
});

describe('the required user actions', () => {
  let backend: Backend;
  let device: DayDevice;
  let alerts: ShownAlerts;
  let isIndicatorShown: boolean;
  // Photos and other actions not yet transmitted. Both lists are read when `trigger` is called, so
  // they must be assigned before it.
  let waiting: RemoteAction[];
  let sent: RemoteAction[];
  // What the stubbed forms service gives as the number of forms filled in, whichever form or
  // object is asked for.
  let finishedForms: number;
  // The start time that the validator last asked the forms service to count from.
  let countedSince: number;

  // One back end serves all tests and is closed after the last; what differs between tests is
  // built anew in `beforeEach`.
  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    alerts = new ShownAlerts();
    isIndicatorShown = false;
    waiting = [];
    sent = [];
    finishedForms = 0;
    device = new DayDevice(backend, [
      importProvidersFrom(RequiredUserActionsModule, RequiredUserActionValidatorModule),
      { provide: AlertPresenter, useValue: alerts },
      {
        provide: LoadingPresenter,
        useValue: {
          // Stands in for the loading indicator: showing and hiding it only flips the flag that
          // the tests read.
          create: async () => ({
            present: async () => (isIndicatorShown = true),
            dismiss: async () => (isIndicatorShown = false),
          }),
        },
      },
      {
        provide: DynFormsService,
        useValue: {
          getDynFormById: () => DynForm.fromDto({ id: 9, label: '', name: 'Check', formdata: '<form/>' }),
          // Keeps the `since` it was given, which is the one way to see from outside which day the
          // validator took as the first.
          getAmountOfFinishedDynFormForObjRefSince: async (_form, _objRef, since) => {
            countedSince = since;
            return finishedForms;
          },
        } satisfies Partial<DynFormsService>,
      },
    ]);
    device.restart();
    // The tests then take this service from TestBed without waiting for it.
    await device.get(GeneralClientStateService);
  });

  afterAll(() => backend.close());

  function trigger(level: RequiredUserActionLevel, ...actions: RequiredUserAction[]): Promise<boolean> {
    const outbox = TestBed.inject(RemoteActionService);
    // Replaces the streams of the real outbox, since the photo validator reads their current
    // `value`. Each call makes new subjects from the lists as they are at that moment.
    Object.assign(outbox, {
      remoteActions$: new BehaviorSubject(waiting),
      transmittedRemoteActions$: new BehaviorSubject(sent),
    });
    TestBed.inject(RequiredUserActionsZivadOervice).requiredUserActions$.next(actions);
    return TestBed.inject(RequiredUserActionValidatorService).triggerLevel(level);
  }
  // Warnings appear only after their texts have loaded, so this polls. Alerts already answered
  // stay in the count: the second one of a test is awaited with 2.
  const alertsShown = (amount: number) => vi.waitFor(() => expect(alerts.alerts).toHaveLength(amount));

  it.each([
    { why: 'nothing is asked for', actions: [] },
    { why: 'they belong to another level', actions: [{ ...photo('hard'), level: END_TOUR }] },
    { why: 'no validator knows them', actions: [{ ...photo('hard'), type: 'dance' }] },
    { why: 'they have no params and a photo waits', actions: [{ ...photo('hard'), params: null }], of: 3 },
    { why: 'a photo of the section was taken', actions: [photo('hard', { forjobsections: true })], of: '4' },
  ])('let the user go on when $why', async ({ actions, of }) => {
    await TestBed.inject(GeneralClientStateService).setJobSectionId({ kezId: 4, objRef: 'kez/JobSection' });
    // With `of` left out nothing was sent. The id 3 differs from the current section 4 and still
    // counts, because null params ask for no section; the text '4' matches the number 4, because
    // both are compared as text.
    sent = of === undefined ? [] : [new RemoteAction({ endpoint: 'photodoc', data: { jobsectionid: of } })];
    expect(await trigger(END_SERVICEJOB, ...actions)).toBe(true);
    expect(alerts.alerts).toEqual([]);
  });

  it('are all shown, and the indicator comes back after each answer', async () => {
    const state = TestBed.inject(GeneralClientStateService);
    (await device.get(ServicejobsZivadOervice)).servicejobs$.next([
      Servicejob.fromDto({ id: 5, label: 'Boiler' }),
    ]);
    await state.setServicejobId({ kezId: 5, objRef: 'kez/ServiceJob' });
    // This photo belongs to section 3 while no section is current, so it fulfils neither of the
    // two actions.
    waiting = [new RemoteAction({ endpoint: 'photodoc', data: { jobsectionid: 3 } })];
    // The indicator has to be up beforehand, or its return after the warnings would prove nothing.
    await TestBed.inject(LoadingService).showLoading();

    const ofSection = { forjobsections: true };
    const answer = trigger(END_SERVICEJOB, photo('hard', ofSection), photo('soft', ofSection));
    await alertsShown(1);
    // The params ask for a section, but none is set, so the warning names the current job instead.
    expect(alerts.last.message).toContain('Boiler');
    // A hard warning has no button to go on with.
    expect(alerts.lastButtons.map(({ text }) => text)).toEqual(['Abbrechen']);
    expect(isIndicatorShown).toBe(false);
    // Refusing the first action does not end the round: the second warning still appears.
    // Confirming that one cannot make up for the refusal, so the answer is false.
    await alerts.tap('Abbrechen');
    await alertsShown(2);
    await alerts.tap('Fortfahren');
    expect(await answer).toBe(false);
    expect(isIndicatorShown).toBe(true);
  });

  it('leave no indicator behind where none was', async () => {
    const answer = trigger(END_SERVICEJOB, photo());
    await alertsShown(1);
    await alerts.tap('Fortfahren');
    expect(await answer).toBe(true);
    expect(isIndicatorShown).toBe(false);
  });

  it('ask for a form on each day of the tour', async () => {
    // Planned for two days ago, the tour has had three days with today. Two forms are too few and
    // bring the warning; three are enough.
    const plannedstarttstamp = subDays(Date.now(), 2).getTime();
    (await device.get(TourZivadOervice)).tours$.next([
      Tour.fromDto({ id: 1, label: 'T', plannedstarttstamp }),
    ]);
    await TestBed.inject(GeneralClientStateService).setTourId({ kezId: 1, objRef: 'kez/Tour' });
    const eachDay = { level: END_TOUR, type: 'toureachdayform', params: { formid: '9', objRef: 'kez/Tour' } };
    finishedForms = 2;
    const answer = trigger(END_TOUR, eachDay);
    await alertsShown(1);
    expect(alerts.last.message).toMatch(/Check.*Tour: 3.*Formulare: 2/);
    // Also what was filled in before the tour was to begin that day.
    expect(countedSince).toBe(startOfDay(plannedstarttstamp).getTime());
    await alerts.tap('Abbrechen');
    expect(await answer).toBe(false);
    finishedForms = 3;
    // No alert is tapped here: with 3 forms for 3 days the promise settles by itself.
    expect(await trigger(END_TOUR, eachDay)).toBe(true);

    // One that is driven earlier than planned has its only day today.
    (await device.get(TourZivadOervice)).tours$.next([
      Tour.fromDto({ id: 1, label: 'T', plannedstarttstamp: addDays(Date.now(), 1).getTime() }),
    ]);
    finishedForms = 1;
    // The plan lies in the future, so counting starts today: one day, one form.
    expect(await trigger(END_TOUR, eachDay)).toBe(true);
    expect(countedSince).toBe(startOfToday().getTime());
  });

  it('are kept over a restart, and gone when the back end has none to give', async () => {
    const load = () => device.get(RequiredUserActionsZivadOervice);
    // The level given to `sync` decides what the back end has to offer. At this one it gives two
    // actions, which the restarted device must find again without another sync.
    await (await load()).sync(APILevel.REQUIREDUSERACTIONS);
    device.restart();
    expect((await load()).requiredUserActions$.value).toHaveLength(2);
    // At this level there are none, and the empty list must replace the two stored ones, also
    // after the next restart.
    await (await load()).sync(APILevel.PERIHPERALS);
    device.restart();
    expect((await load()).requiredUserActions$.value).toEqual([]);
  });
});
