/*
 * Runs handlers from ACTION_HANDLERS by their target and checks which levels they ask the
 * validator for, which pages they open and which endpoint the resulting remote action has. One
 * backend serves the whole suite, while each test gets its own device, whose stubs write into the
 * variables declared at the top. The helper run first lays the wanted fields over the client state
 * and then calls the handler, so a test sets up jobs and tours before it and reads the records
 * after it.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { AppParameter } from '../../_model/app-parameter';
import type { ClientState } from '../../_model/client-state';
import { Servicejob, ServicejobStatus } from '../../_model/servicejob';
import { Tour } from '../../_model/tour';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { GPSTrackService } from '../gps-track/gps-track.service';
import { PeripheralsService } from '../peripherals/peripherals.service';
import { RemoteActionBuilderService } from '../remote-action-builder/remote-action-builder.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { RequiredUserActionValidatorService } from '../user-action-validator/required-user-action-validator.service';
import { ACTION_HANDLERS } from './action-handlers';
import type { ActionParams } from './action-handler';

const id = (kezId: number, objRef = 'kez/ServiceJob') => ({ kezId, objRef });
/**
 * Has the number of the tour that beforeEach puts into tours$, so that it can be found there.
 */
const TOUR = { tourId: id(3, 'kez/Tour') };

describe('the actions that report what the user does', () => {
  let backend: Backend;
  let device: DayDevice;
  let alerts: ShownAlerts;
  let levels: string[];
  // The one level to which the validator stub answers no.
  let refused: string;
  // Urls in the order of navigation, with query parameters as JSON after a space.
  let opened: string[];
  // Counts the calls of doBalance. The stub counts up before it compares, so it answers true from
  // the first call on.
  let balances: number;

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    // The device receives this object itself, so it must exist before the device is made. The
    // other variables are read at each call of a stub, which lets a test set refused later.
    alerts = new ShownAlerts();
    levels = [];
    refused = '';
    opened = [];
    balances = 0;
    // Serves both ways to navigate, so the tests do not tell a forward step from a new root.
    const open = async (url: string, options?: { queryParams?: object }) =>
      opened.push(options?.queryParams ? `${url} ${JSON.stringify(options.queryParams)}` : url);
    device = new DayDevice(backend, [
      { provide: AlertPresenter, useValue: alerts },
      { provide: NavController, useValue: { navigateForward: open, navigateRoot: open } },
      { provide: GPSTrackService, useValue: {} },
      { provide: PeripheralsService, useValue: { doBalance: async () => ++balances > 0 } },
      {
        provide: RequiredUserActionValidatorService,
        useValue: {
          // The comma records the level before the answer is given, so a refused level appears in
          // levels too.
          triggerLevel: async (level: string) => (levels.push(level), level !== refused),
        },
      },
    ]);
    device.restart();
    // Later code gets these services with TestBed.inject, which does not wait, so both are awaited
    // here first.
    await device.get(GeneralClientStateService);
    (await device.get(TourZivadOervice)).tours$.next([Tour.fromDto({ id: 3, label: 'North' })]);
  });

  afterAll(() => backend.close());

  async function run(target: string, current: Partial<ClientState> = {}, params?: ActionParams) {
    // Changes the state object in place, without a new value from theState. If there were no state
    // yet, the fields would go into a throwaway object.
    Object.assign(TestBed.inject(GeneralClientStateService).theState.value ?? {}, current);
    const handler = ACTION_HANDLERS.get(target);
    // Keeps a mistyped target from passing in the rows that expect nothing to open.
    if (!handler) throw new Error(`There is no ${target}`);
    await TestBed.inject(handler).executeAction(params);
  }
  /** That the open wizard builds. */
  const endpoint = async () =>
    (await TestBed.inject(RemoteActionBuilderService).getRemoteActionBuilder()?.generateRemoteAction())
      ?.endpoint;

  const inSection = { jobSectionId: id(9, 'kez/JobSection') };
  // The columns are the target, the endpoint (undefined where no wizard may open), the levels in
  // the order asked, the client state and the params. The two rows of eow show that the state
  // decides about the levels: with a service job END_SERVICEJOB comes before END_WORKDAY. The
  // later rows of sot and stoparrival lack the tour or the stop, and open nothing.
  it.each<[string, string | undefined, string[], Partial<ClientState>?, ActionParams?]>([
    ['sow', 'startofwork', []],
    ['eow', 'endofwork', ['END_WORKDAY']],
    ['eow', 'endofwork', ['END_SERVICEJOB', 'END_WORKDAY'], { serviceJobId: id(1) }],
    ['sop', 'startofpause', []],
    ['eop', 'endofpause', []],
    ['sowait', 'startofwait', []],
    ['eowait', 'endofwait', []],
    ['sosj', 'startofservicejob', []],
    ['eosj', 'endofservicejob', ['END_SERVICEJOB']],
    ['cosj', 'changeofservicejob', ['END_JOBSECTION', 'END_SERVICEJOB'], inSection],
    ['wtc', 'changeworktype', []],
    ['nts', 'traveldepart', []],
    ['nte', 'travelarrive', []],
    ['dpidentification', 'driverpassengeridentification', []],
    ['passengertripend', 'driverpassengeridentification', []],
    ['sosp', 'startofsteeringpause', []],
    ['eosp', 'endofsteeringpause', []],
    ['sorp', 'startofrestingpause', []],
    ['eorp', 'endofrestingpause', []],
    ['mileage', 'mileage', []],
    ['sot', 'tourdepart', [], TOUR],
    ['sot', undefined, []],
    ['stoparrival', 'stoparrival', [], { ...TOUR, tourStopId: id(4, 'kez/TourStop') }],
    ['stoparrival', undefined, [], TOUR],
  ])('%s opens the wizard of %s after the levels %o', async (target, expected, asked, current, params) => {
    await run(target, current, params);
    expect(levels).toEqual(asked);
    expect(opened).toEqual(expected ? ['/feature/remote-action'] : []);
    // Gives undefined when there is no builder or no remote action, which is what the rows without
    // a wizard expect.
    expect(await endpoint()).toBe(expected);
  });

  it('stop at the first level that is refused', async () => {
    refused = 'END_JOBSECTION';
    // The state holds a section and a job, so there is more to end after the section. Only the
    // first level in the record shows that the handler went no further.
    await run('eow', { ...inSection, serviceJobId: id(1) });
    expect([levels, opened]).toEqual([['END_JOBSECTION'], []]);
  });

  it('begin a tour once, however often the user taps', async () => {
    // Both runs start before either has ended, as with a quick double tap. Awaiting them one by
    // one would not test this.
    await Promise.all([run('sot', TOUR), run('sot', TOUR)]);
    expect(opened).toHaveLength(1);
  });

  it('end a tour with open stops only when the user wants it, and balance the terminal', async () => {
    // The tour with id 3 ties this job to TOUR, and its status is one that makes the handler ask
    // before it ends the tour.
    const open = Servicejob.fromDto({ id: 1, status: ServicejobStatus.STATUS_REJECTED, tour: { id: 3 } });
    const jobs = await device.get(ServicejobsZivadOervice);
    jobs.servicejobs$.next([open]);
    const [tour] = TestBed.inject(TourZivadOervice).tours$.value;
    // Set before the run, so that the balance expected after the tap is due.
    if (tour) tour.cardPaymentDone = true;
    await run('finishtour', TOUR);
    // The level has been asked for, but nothing is opened or balanced while the alert waits for
    // its answer.
    expect([levels, opened, balances]).toEqual([['END_TOUR'], [], 0]);
    await alerts.tap('Abschließen');
    // The work behind the button may outlast the tap, so the test polls for the balance before it
    // compares the pages.
    await vi.waitFor(() => expect(balances).toBe(1));
    expect(opened).toEqual(['/feature/remote-action {"customBackUrl":"tabbar/mainMenu"}']);
    expect(await endpoint()).toBe('tourend');

    // The state still holds TOUR from the first run. With no jobs left the handler does not ask,
    // so the count stays at the one alert from above.
    jobs.servicejobs$.next([]);
    await run('finishtour');
    expect(alerts.alerts).toHaveLength(1);
  });

  it('leave a tour as it is when the user changes to another one', async () => {
    await run('changetour', { ...TOUR, currentTourBtripStop: id(4, 'kez/TourStop') });
    await alerts.tap('Wechseln');
    await vi.waitFor(() => expect(opened).toEqual(['/tabbar/mainMenu']));
    const state = TestBed.inject(GeneralClientStateService).theState.value;
    expect([state?.tourId, state?.currentTourBtripStop]).toEqual([undefined, undefined]);
  });

  // Job 2 is the target, 3 the one last worked on and 4 the one in the menu. Only job 1 is free of
  // these, so it goes in both rows; job 3 goes as well once kezmc.objectbased is on.
  it.each([
    ['but none that the user is at', false, [1]],
    ['also the last one worked on where each action names its object', true, [1, 3]],
  ])('remove a job that somebody else has finished, %s', async (_, isObjectBased, expected) => {
    const { appParameters$ } = await device.get(AppParameterZivadOervice);
    appParameters$.next(new AppParameter({ 'kezmc.objectbased': isObjectBased }));
    const jobs = await device.get(ServicejobsZivadOervice);
    jobs.servicejobs$.next([1, 2, 3, 4].map((job) => Servicejob.fromDto({ id: job })));
    // Replaces the removal, so the list keeps its four jobs for the whole loop and no id is
    // affected by an earlier one.
    const removed = vi.spyOn(jobs, 'removeServicejob').mockResolvedValue();
    // The user looks into the menu of the fourth one.
    const current = { targetServiceJobId: id(2), jobAtWorkId: id(3), serviceJobId: id(4) };
    // 5 is not in the list and undefined names no job; neither may lead to a removal.
    for (const objid of ['1', '2', '3', '4', '5', undefined]) await run('fns_jobs', current, { objid });
    expect(removed.mock.calls.map(([job]) => job.id.kezId)).toEqual(expected);
  });
});
