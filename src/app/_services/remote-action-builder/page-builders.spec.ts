/*
 * Runs the request builders of the wizards and pages against a simulated device and a started
 * backend, checking what lands in the outbox and how the working state, jobs and tours change with
 * it. Each test begins with a new device that knows jobs 500 and 501. Tests usually bring the
 * state into position, open a wizard through its menu key or build a builder directly, pass it to
 * `send` and read the stored queue. The module variables belong to the latest `start`, so anything
 * that uses them has to run after it.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { firstValueFrom, Subject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { StoredOutbox } from '../../../testing/stored-outbox';
import { AppParameter } from '../../_model/app-parameter';
import { Car } from '../../_model/car';
import { SystemState } from '../../_model/client-state';
import { Employee, EMP_KEZAPPSTATUS } from '../../_model/employee';
import { Place, PlaceType } from '../../_model/place';
import type { RemoteAction } from '../../_model/remote-action';
import { ServicejobStatus } from '../../_model/servicejob';
import { Tour, TourGPSStatus, TourStatus } from '../../_model/tour';
import type { ActionParams } from '../action-interpreter/action-handler';
import { ACTION_HANDLERS } from '../action-interpreter/action-handlers';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { BranchesService } from '../branches/branches.service';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { CredentialsService } from '../credentials/credentials.service';
import { ExtFilesService } from '../ext-files/ext-files.service';
import { GPSTrackService } from '../gps-track/gps-track.service';
import { type DevicePosition, LocationService } from '../location/location.service';
import { PeripheralsService } from '../peripherals/peripherals.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { RemoteActionDaoService } from '../remote-action/remote-action-dao.service';
import { RemoteActionDbDaoService } from '../remote-action/remote-action-db-dao.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { RequiredUserActionValidatorService } from '../user-action-validator/required-user-action-validator.service';
import { NoteRemoteActionBuilder } from './builders/note.remote-action-builder';
import { PhotodocuRemoteActionBuilder } from './builders/photodocu.remote-action-builder';
import { ServicejobRemoteActionBuilder } from './builders/servicejob.remote-action-builder';
import { ServicejobRemoteActionType } from './builders/servicejob.remote-action-type';
import { TourEndRemoteActionBuilder } from './builders/tour-end.remote-action-builder';
import { TourJobEndRemoteActionBuilder } from './builders/tour-job-end.remote-action-builder';
import { TourTravelRemoteActionBuilder } from './builders/tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from './builders/tour-travel.remote-action-type';
import { UpdatePositionRemoteActionBuilder } from './builders/update-position.remote-action-builder';
import { WorkingTimeRemoteActionBuilder } from './builders/working-time.remote-action-builder';
import { WorkingTimeRemoteActionType } from './builders/working-time.remote-action-type';
import type { GenericRemoteActionBuilder } from './generic-remote-action-builder';
import { PageBuilderContext } from './page-builder-context';
import { RemoteActionBuilderService } from './remote-action-builder.service';
import { RemoteActionSender } from './remote-action-sender';

/**
 * Ids as the app passes them around: a number together with the kind of object. Objects built anew
 * with the same two values are accepted as the same job, as the restart test does with its
 * `picked` value.
 */
const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };
const TOUR = { kezId: 9, objRef: 'kez/Tour' };
const OTHER_JOB = { kezId: 501, objRef: 'kez/ServiceJob' };
/**
 * The position as it appears in a request body. It is `FIX` turned into strings: 47.5 becomes
 * '47.5' and the timestamp 1000 becomes `loctstamp` '1000', while `provider` matches the
 * `providerName` of the stubbed location service.
 */
const POSITION = { latitude: '47.5', longitude: '7.6', accuracy: '5', provider: 'GPS', loctstamp: '1000' };
const FIX = { latitude: 47.5, longitude: 7.6, accuracy: 5, timestamp: 1000 };
/**
 * What a body says about the current job while job 500 is running. The label 'J500' comes from the
 * job received in `beforeEach`, so the two have to be changed together.
 */
const AT_JOB = {
  sjobid: 500,
  longLabel: 'J500',
  longLabelTranslate: false,
  objId: 500,
  objRef: 'kez/ServiceJob',
};
/**
 * What a body says about the place when the state holds `PlaceType.EMP_HOME`. The workplace gives
 * 4 with `isCompLoc`, and a place given by text gives 6 with `isOtherLoc`.
 */
const AT_HOME = { pt_real: 3, pt: 3, isCompLoc: false, isHomeLoc: true, isOtherLoc: false };

let backend: Backend;
let device: DayDevice;
let state: GeneralClientStateService;
let jobs: ServicejobsZivadOervice;
let tours: TourZivadOervice;
let context: PageBuilderContext;
let outbox: StoredOutbox;

/**
 * Starts the app again on the same device. What was stored survives, which the test that cuts the
 * app off relies on, but services obtained earlier belong to the previous run. That is why the
 * variables are assigned anew here. The user name set here turns up in the action keys and in the
 * ids of photos and notes.
 */
async function start(parameters: object = {}): Promise<void> {
  device.restart();
  TestBed.inject(CredentialsService).credentials$.next({ username: 'anna' });
  (await device.get(AppParameterZivadOervice)).appParameters$.next(new AppParameter(parameters));
  jobs = await device.get(ServicejobsZivadOervice);
  tours = await device.get(TourZivadOervice);
  state = await device.get(GeneralClientStateService);
  context = TestBed.inject(PageBuilderContext);
}

/**
 * Looks the DAO up at the time of the call, so that after a restart it reads the stored queue
 * through the current injector.
 */
const queued = () => TestBed.inject(RemoteActionDbDaoService).getRemoteActions();

/**
 * Passes the values on as the key and value pairs a wizard would collect. The result is the whole
 * queue, oldest first, not just the new request: the second request of a test is therefore found
 * at index 1.
 */
async function send(builder: GenericRemoteActionBuilder, values: object = {}): Promise<RemoteAction[]> {
  const dataValues = Object.entries(values).map(([key, value]) => ({ key, value: value as unknown }));
  await TestBed.inject(RemoteActionSender).send(builder, dataValues);
  return queued();
}

// The request is built while no position is known, so its body has no latitude. `lateData` then
// waits for the search that was already under way.
it('has a position that comes late for the request that already waits', async () => {
  const found = new Subject<DevicePosition>();
  const location = TestBed.inject(LocationService);
  vi.spyOn(location, 'getCurrentLocation').mockResolvedValue(undefined);
  // `firstValueFrom` subscribes at once, so the subject can emit later in the test without the
  // value being lost.
  Object.assign(location, { searchUnderWay: firstValueFrom(found) });
  const action = await (await openWizard('sow')).generateRemoteAction();
  expect(action.data?.['latitude']).toBeUndefined();
  // Called before the position arrives and awaited only afterwards; awaiting it here would block
  // the test, since the next line is what delivers the position.
  const late = action.lateData?.();
  found.next({ ...FIX, altitude: undefined, altitude_accuracy: undefined });
  expect(await late).toEqual(POSITION);
});

/** What the menu's action leads to. */
async function openWizard(target: string, params?: ActionParams): Promise<GenericRemoteActionBuilder> {
  // Goes the way of the menu: the handler found under the key leaves its builder in
  // `RemoteActionBuilderService`, from where it is fetched. An unknown key or a missing builder
  // throws, so a mistyped target fails with its name instead of a later null error.
  const handler = ACTION_HANDLERS.get(target);
  if (!handler) throw new Error(`There is no ${target}`);
  await TestBed.inject(handler).executeAction(params);
  const builder = TestBed.inject(RemoteActionBuilderService).getRemoteActionBuilder();
  if (!builder) throw new Error(`${target} opens no wizard`);
  return builder;
}

beforeAll(async () => {
  // One backend serves the whole file, whereas the device and the outbox are made anew for each
  // test.
  backend = await startBackend();
});
afterAll(() => backend.close());

beforeEach(async () => {
  // Kept in a variable because a test limits its `room` to make queueing fail. The device provides
  // this same object as `RemoteActionService`, also after a restart.
  outbox = new StoredOutbox();
  device = new DayDevice(backend, [
    { provide: RemoteActionService, useValue: outbox },
    { provide: AlertPresenter, useValue: new ShownAlerts() },
    { provide: NavController, useValue: { navigateForward: async () => true } },
    { provide: PeripheralsService, useValue: {} },
    { provide: RequiredUserActionValidatorService, useValue: { triggerLevel: async () => true } },
    { provide: RemoteActionDaoService, useExisting: RemoteActionDbDaoService },
    {
      provide: LocationService,
      useValue: {
        providerName: 'GPS',
        startBackgroundWatchingPosition: async () => 'watch',
        stopBackgroundWatchingPosition: async () => {},
        // Answers at once, so requests carry `POSITION` without waiting. The test of the late
        // position replaces this method with one that finds nothing.
        getCurrentLocation: async () => ({
          ...FIX,
          ...{ altitude: undefined, altitude_accuracy: undefined },
        }),
      } satisfies Partial<LocationService>,
    },
  ]);
  // Has to come before the jobs are received, because `jobs` is assigned in it. Tests that need
  // other app parameters call `start` again and find these jobs in storage.
  await start();
  await jobs.receiveServicejobs(
    [JOB, OTHER_JOB].map(({ kezId: id }) => ({
      id,
      label: `J${id}`,
      accountingnumber: `A${id}`,
      status: 20,
    })),
    [],
  );
});

// Cuts sending off after 0 steps, then after 1, then 2 and so on until it runs to its end. After
// each cut the app is restarted, and storage must hold either both the request and the started job
// or neither of them.
it('keeps a request and its change of the working state together, wherever the app ends', async () => {
  let isDone = false;
  let steps = 0;
  const seen = new Set<number>();
  for (; !isDone; steps++) {
    await start();
    const { START_OF_WORK } = WorkingTimeRemoteActionType;
    const builder = new WorkingTimeRemoteActionBuilder(context, START_OF_WORK);
    const { objRef, kezId } = JOB;
    const picked = [{ key: 'next_sjobid', value: { objRef, kezId } }];
    // Yields true once `send` has finished within the given number of steps, which ends the loop
    // after this round.
    isDone = await device.runFor(steps, () => TestBed.inject(RemoteActionSender).send(builder, picked));
    // Restarting drops what was only in memory, so the checks below see just what had been stored
    // when the app was cut off.
    await start();
    const count = (await queued()).length;
    seen.add(count);
    // The step count is part of both sides so that a failure shows at which cut the two came
    // apart.
    expect([steps, state.theState.value?.getSystemState()]).toEqual([
      steps,
      count ? SystemState.SERVICEJOBSTARTED : SystemState.NONE,
    ]);
    // Without a request the state is still `NONE`, as just checked, so there is nothing to undo
    // before the next round.
    if (!count) continue;
    expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_IN_PROGRESS);
    // Puts the device back for the next cut. A request or a running job left over would make the
    // next round count wrongly.
    await TestBed.inject(RemoteActionDbDaoService).clear();
    await state.stopServicejob();
    await state.stopWorking();
    // Polled, because the status of the job may follow later than the calls above return. Starting
    // the next round earlier could let this change fall into it.
    await vi.waitFor(() => expect(jobs.getServiceJobById(JOB)?.status).toBe(31));
  }
  // Both outcomes must have occurred; otherwise the cuts would all have lain on one side of the
  // moment of storing and the loop would have shown nothing. The count of rounds likewise guards
  // against `send` finishing after a handful of steps.
  expect(seen).toEqual(new Set([0, 1]));
  expect(steps).toBeGreaterThan(20);
});

// A failed send must leave the state, the status of the job and the note that the job is finished
// as they were. The note is checked indirectly: the second attempt still reports `sjobfinish`.
it('takes back what it changed when the request cannot be queued', async () => {
  await jobs.setFinishWithNextServicejobStatusChange({ job: JOB, isReported: false });
  await state.setServicejobId(JOB);
  await state.startServicejob();
  const before = JSON.stringify(state.theState.value);
  // A function, because each request needs a builder of its own; the failed one is not sent again.
  const end = () => new ServicejobRemoteActionBuilder(context, ServicejobRemoteActionType.END_OF_SERVICEJOB);
  // With no room left the outbox refuses the request with 'disk full', and `send` passes the error
  // on to its caller.
  outbox.room = 0;
  await expect(send(end())).rejects.toThrow('disk full');
  expect(JSON.stringify(state.theState.value)).toBe(before);
  expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_IN_PROGRESS);

  outbox.room = Infinity;
  const [action] = await send(end());
  expect(action?.data).toMatchObject({ sjobfinish: true });
  expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_FINISHED);
  // The note was used up by the request that ended job 500, so the end of job 501, second in the
  // queue, must not claim that this job is finished.
  await state.setServicejobId(OTHER_JOB);
  expect((await send(end()))[1]?.data).not.toHaveProperty('sjobfinish');
});

// The note is reported twice: at once with the next request, and again with the one that leaves
// the job. The three requests in between are silent about it, which gives true, three times
// undefined, true.
it.each(['eosj', 'cosj', 'nts', 'eow'])(
  'tells of a finished job with the first request and with "%s", which leaves it',
  async (target) => {
    const finish = { job: JOB, isReported: false };
    await atJob();
    await jobs.setFinishWithNextServicejobStatusChange(finish);
    for (const inBetween of ['sop', 'eop', 'sowait', 'eowait']) await send(await openWizard(inBetween));
    // Although the first request has already told of it, the job stays in progress on the device
    // until the user leaves it.
    expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_IN_PROGRESS);
    // Ending the job or the work needs no successor, while changing the job or departing needs the
    // job to go to.
    const next = target === 'eosj' || target === 'eow' ? {} : { next_sjobid: OTHER_JOB };
    const sent = await send(await openWizard(target), next);
    expect(sent.map(({ data }) => data?.['sjobfinish'])).toEqual([
      true,
      ...[undefined, undefined, undefined],
      true,
    ]);
    expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_FINISHED);
    // Leaving the job clears the note, so that it cannot be applied to a later one.
    expect(await jobs.getFinishWithNextServicejobStatusChange()).toBeUndefined();
  },
);

// A job made on the device is reported by its accounting number as `sjobkey`. Ending work while it
// runs has to close the job as finished as well as set the state to `NONE`.
it('leaves a job finished that was made on this device, when work ends there', async () => {
  await jobs.createServicejob({ appaccountingnumber: 'N1' });
  // The id is taken from the list, since a local job has no number known to the test beforehand.
  const id = jobs.servicejobs$.value.find((job) => job.isLocal())?.id;
  await state.setServicejobId(id);
  await state.startServicejob();
  await jobs.setFinishWithNextServicejobStatusChange({ job: id, isReported: false });
  expect((await send(await openWizard('eow'))).at(-1)?.data).toMatchObject({
    sjobkey: 'N1',
    sjobfinish: true,
  });
  expect(jobs.getServiceJobById(id)?.status).toBe(ServicejobStatus.STATUS_FINISHED);
  expect(state.theState.value?.getSystemState()).toBe(SystemState.NONE);
});

it('tells that the job is finished of which an earlier version only noted that there is one', async () => {
  await atJob();
  const store = TestBed.inject(CommittedKeyValuesService);
  // A bare `true` says that a job is finished but not which one. It is taken to mean the current
  // job and then handled like a full note: reported with the first request, left out of the
  // second, and reported again at the end of the job.
  await store.store('servicejob_finish_with_next_status_change', true);
  for (const target of ['sop', 'eop', 'eosj']) await send(await openWizard(target));
  expect((await queued()).map(({ data }) => data?.['sjobfinish'])).toEqual([true, undefined, true]);
  expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_FINISHED);
});

// The note names job 501 while 500 is running. None of the three requests may mention it, and
// ending job 500 suspends it instead of finishing it.
it('does not tell that another job is finished', async () => {
  await jobs.setFinishWithNextServicejobStatusChange({ job: OTHER_JOB, isReported: false });
  await atJob();
  for (const target of ['sop', 'eop', 'eosj']) await send(await openWizard(target));
  expect((await queued()).map(({ data }) => data?.['sjobfinish'])).toEqual([undefined, undefined, undefined]);
  expect(jobs.getServiceJobById(JOB)?.status).toBe(ServicejobStatus.STATUS_SUSPENDED);
});

/**
 * One row of the table below: a starting situation, what the user does, and the request and state
 * that must result.
 */
interface Case {
  name: string;
  /**
   * Runs before the wizard is opened. It changes the state directly and queues nothing, so the
   * request under test is the first in the queue.
   */
  given?: () => Promise<unknown>;
  /** The key of the menu's action. */
  target: string;
  params?: ActionParams;
  /**
   * What the user fills in. Some of it may be overruled by what the state knows, so it need not
   * reappear unchanged in `sent`.
   */
  entered?: object;
  /** The endpoint of the request and its body without key, times and position. */
  sent: [string, object];
  /**
   * Compared as a subset: parts of the state that are not named here are not checked.
   */
  state: object;
}

/**
 * The job must be chosen before it is started, since starting takes no id. Afterwards job 500 is
 * in progress.
 */
const atJob = async () => {
  await state.setServicejobId(JOB);
  await state.startServicejob();
};

/**
 * Three people, of whom 11 is the user, 12 is passive and 13 has no status. When nobody is picked,
 * requests for the team name '11;12': the user and the passive member, but not 13.
 */
const inTeam = async () => {
  const user = Employee.fromDto({ id: 11 });
  context.employeeService.me$.next(user);
  context.employeeService.team$.next([
    user,
    Employee.fromDto({ id: 12, kezappstatus: EMP_KEZAPPSTATUS.PASSIVE }),
    Employee.fromDto({ id: 13 }),
  ]);
};

/**
 * Tour 9 with car 7 becomes the current one. The tour has to be known to the device before the
 * state refers to it.
 */
const onTour = async () => {
  await tours.updateTours([{ id: 9, label: 'T9', car: { id: 7, label: 'Van' } }]);
  await state.setTourId(TOUR);
};
const ON_TOUR = { pt: 4, tourkezid: 9, curcarid: 7 };

/**
 * `sent` usually describes the situation before the action and `state` the one after it: a change
 * of job still carries `sjobid` 500 but ends with 501 as the current job. The table is built when
 * the file is loaded, before `state` has a value, so each `given` must be a function and not a
 * call already made.
 */
const CASES: Case[] = [
  {
    name: 'the start of work at home with a car',
    target: 'sow',
    entered: { selected_pt: 3, curcarid: 7, dpflag: 'dpp', ishomeofficeday: true, edtTs: 0 },
    sent: [
      'startofwork',
      { selected_pt: 3, curcarid: 7, dpflag: 'dpp', ishomeofficeday: true, edtTs: 0, emps: '' },
    ],
    state: {
      systemState: SystemState.WORKSTARTED,
      place: { placeType: PlaceType.EMP_HOME },
      lastUsedCarId: { kezId: 7 },
      isPassenger: true,
      currentDayIsHomeOfficeDay: true,
    },
  },
  {
    name: 'the start of work on a job that has got another id',
    target: 'sow',
    entered: { next_sjobid: { secondaryId: 1, objRef: JOB.objRef }, next_sjob_secondarykey: 'A501' },
    sent: [
      'startofwork',
      { next_sjobid: { secondaryId: 1, objRef: JOB.objRef }, next_sjob_secondarykey: 'A501', emps: '' },
    ],
    state: { systemState: SystemState.SERVICEJOBSTARTED, serviceJobId: { kezId: 501 } },
  },
  {
    name: 'a second start of work, at a place of another name',
    // The place in the state wins over the entered one: 'Hafen' is entered twice, but
    // `destinationInfo` is sent as 'Depot', where the user still is. 'Hafen' goes out as
    // `next_destinationInfo` and becomes the place afterwards.
    given: () => state.updatePlace(PlaceType.PLACE_TEXT, 'Depot'),
    target: 'sow',
    entered: { selected_pt: 6, destinationInfo: 'Hafen', next_destinationInfo: 'Hafen' },
    sent: [
      'startofwork',
      {
        ...{ selected_pt: 6, destinationInfo: 'Depot', next_destinationInfo: 'Hafen' },
        ...{ pt_real: 6, pt: 6, isCompLoc: false, isHomeLoc: false, isOtherLoc: true, emps: '' },
      },
    ],
    state: { place: { placeType: 6, otherText: 'Hafen' } },
  },
  {
    name: 'a break during a job',
    given: atJob,
    target: 'sop',
    sent: ['startofpause', { ...AT_JOB, emps: '' }],
    state: { systemState: SystemState.PAUSESTARTED, serviceJobId: { kezId: 500 } },
  },
  {
    name: 'the end of work on a job',
    given: atJob,
    target: 'eow',
    entered: { willstayedexternal: true },
    sent: ['endofwork', { ...AT_JOB, willstayedexternal: true, emps: '' }],
    state: { systemState: SystemState.NONE, serviceJobId: undefined, currentDayExternalStay: true },
  },
  {
    name: 'a change of job',
    given: atJob,
    target: 'cosj',
    entered: { next_sjobid: OTHER_JOB, curjsid: { kezId: 4, objRef: 'kez/JobSection' } },
    sent: [
      'changeofservicejob',
      { ...AT_JOB, next_sjobid: OTHER_JOB, curjsid: { kezId: 4, objRef: 'kez/JobSection' }, emps: '' },
    ],
    state: {
      systemState: SystemState.SERVICEJOBSTARTED,
      serviceJobId: { kezId: 501 },
      jobSectionId: { kezId: 4 },
    },
  },
  {
    name: 'a departure from home to a job',
    // The entered `pt` of 4 is replaced by 3, because the state says the user is at home. The
    // label describes the destination, job 500.
    given: () => state.updatePlace(PlaceType.EMP_HOME),
    target: 'nts',
    entered: { next_sjobid: JOB, pt: 4 },
    sent: [
      'traveldepart',
      { ...AT_HOME, next_sjobid: JOB, longLabel: 'J500', longLabelTranslate: false, emps: '' },
    ],
    state: { systemState: SystemState.TRAVEL, targetServiceJobId: { kezId: 500 }, activeBtrip: true },
  },
  {
    name: 'a departure from one other place to the next',
    // Both places are of type 6, so only the texts tell them apart: 'Depot' is being left and
    // 'Hafen' becomes the target of the travel.
    given: () => state.updatePlace(PlaceType.PLACE_TEXT, 'Depot'),
    target: 'nts',
    entered: { selected_pt: 6, next_pt: 6, destinationInfo: 'Hafen', next_destinationInfo: 'Hafen' },
    sent: [
      'traveldepart',
      {
        ...{ selected_pt: 6, next_pt: 6, destinationInfo: 'Depot', next_destinationInfo: 'Hafen' },
        ...{ pt_real: 6, pt: 6, isCompLoc: false, isHomeLoc: false, isOtherLoc: true, emps: '' },
        ...{ longLabel: 'PLACE.PLACETYPE.OTHER.TITLE', longLabelTranslate: false },
      },
    ],
    state: { systemState: SystemState.TRAVEL, targetPlace: { placeType: 6, otherText: 'Hafen' } },
  },
  {
    name: 'the arrival at a job that the device no longer has',
    // Job 999 is not on the device, so the body has its id but no label or `objId`. The arrival
    // must nevertheless start the job.
    given: () => state.startTravel({ kezId: 999, objRef: JOB.objRef }),
    target: 'nte',
    sent: ['travelarrive', { sjobid: 999, emps: '' }],
    state: { systemState: SystemState.SERVICEJOBSTARTED, serviceJobId: { kezId: 999 } },
  },
  {
    name: 'driver or passenger',
    target: 'dpidentification',
    entered: { curcarid: 7, carlabel: 'Van', dpflag: 'dpp', passengercount: 0 },
    sent: [
      'driverpassengeridentification',
      { curcarid: 7, carlabel: 'Van', dpflag: 'dpp', passengercount: 0, emps: '' },
    ],
    state: { isPassenger: true, lastUsedCarId: { kezId: 7 } },
  },
  {
    name: 'the end of a passenger’s trip',
    // Uses the same endpoint as the choice of driver or passenger; here the body carries no
    // `dpflag`, and the state drops the passenger mark.
    given: () => state.setIsPassenger(true),
    target: 'passengertripend',
    sent: ['driverpassengeridentification', { emps: '' }],
    state: { isPassenger: false },
  },
  {
    name: 'a steering break of those who were picked',
    entered: { emps: '3;4' },
    target: 'sosp',
    sent: ['startofsteeringpause', { emps: '3;4' }],
    state: { steeringBreakActive: true },
  },
  {
    name: 'a steering break of the team when nobody was picked',
    given: inTeam,
    entered: { emps: '' },
    target: 'sosp',
    sent: ['startofsteeringpause', { emps: '11;12' }],
    state: { steeringBreakActive: true },
  },
  {
    name: 'another type of work of the team when nobody was picked',
    given: inTeam,
    entered: { emps: '', wtid: 5, wtlabel: 'Bad weather' },
    target: 'wtc',
    sent: ['changeworktype', { emps: '11;12', wtid: 5, wtlabel: 'Bad weather' }],
    state: {},
  },
  {
    name: 'the mileage',
    target: 'mileage',
    entered: { curcarid: 7, mileage: 0 },
    sent: ['mileage', { curcarid: 7, mileage: 0 }],
    state: {},
  },
  {
    name: 'the end of a break during a job',
    // The break lies on top of a running job, so its end leads back to job 500 and not merely to
    // started work.
    given: async () => {
      await atJob();
      await state.startPause();
    },
    target: 'eop',
    sent: ['endofpause', { ...AT_JOB, emps: '' }],
    state: { systemState: SystemState.SERVICEJOBSTARTED, serviceJobId: { kezId: 500 } },
  },
  {
    name: 'waiting at another place',
    // The user enters a time and a comment. The place is added from the state, which is how
    // 'Depot' gets into `destinationInfo`.
    given: async () => {
      await state.startWorking();
      await state.updatePlace(PlaceType.PLACE_TEXT, 'Depot');
    },
    target: 'sowait',
    entered: { edtTs: 5, comment: 'No key' },
    sent: [
      'startofwait',
      {
        ...{ pt_real: 6, pt: 6, isCompLoc: false, isHomeLoc: false, isOtherLoc: true },
        ...{ destinationInfo: 'Depot', edtTs: 5, comment: 'No key', emps: '' },
      },
    ],
    state: { systemState: SystemState.WAITSTARTED },
  },
  {
    name: 'the end of waiting',
    // Waiting without a job: its end returns to started work, and the body has neither a job nor a
    // place to tell of.
    given: async () => {
      await state.startWorking();
      await state.startWait();
    },
    target: 'eowait',
    sent: ['endofwait', { emps: '' }],
    state: { systemState: SystemState.WORKSTARTED },
  },
  {
    name: 'the start of a job at the workplace',
    // The body names the workplace, type 4, and the job appears just as it was entered. The
    // `AT_JOB` fields are absent because no job was running yet.
    given: async () => {
      await state.startWorking();
      await state.updatePlace(PlaceType.EMP_WORKPLACE);
    },
    target: 'sosj',
    entered: { selected_sjobid: 500, next_sjobid: JOB, pt: 4 },
    sent: [
      'startofservicejob',
      {
        ...{ selected_sjobid: 500, next_sjobid: JOB, emps: '' },
        ...{ pt_real: 4, pt: 4, isCompLoc: true, isHomeLoc: false, isOtherLoc: false },
      },
    ],
    state: { systemState: SystemState.SERVICEJOBSTARTED, serviceJobId: { kezId: 500 } },
  },
  {
    name: 'the end of a job',
    given: atJob,
    target: 'eosj',
    entered: { workdone: 'Done', reportat: 2, reportatlabel: 'Assembly', usekeyword: '' },
    sent: [
      'endofservicejob',
      { ...AT_JOB, workdone: 'Done', reportat: 2, reportatlabel: 'Assembly', usekeyword: '', emps: '' },
    ],
    state: { systemState: SystemState.WORKSTARTED, serviceJobId: undefined },
  },
  {
    name: 'another type of work during a job',
    given: atJob,
    target: 'wtc',
    entered: { wtid: 5, wtlabel: 'Bad weather' },
    sent: ['changeworktype', { ...AT_JOB, wtid: 5, wtlabel: 'Bad weather', emps: '' }],
    state: { systemState: SystemState.SERVICEJOBSTARTED },
  },
  {
    name: 'the arrival at home',
    // On arrival the target of the travel counts as the place, hence `AT_HOME`. The entered 0 for
    // `paidmeals` must be sent and not dropped as if it were empty.
    given: () => state.startTravel(undefined, new Place({ placeType: PlaceType.EMP_HOME })),
    target: 'nte',
    entered: { paidmeals: 0, drivenkm: 12 },
    sent: ['travelarrive', { ...AT_HOME, paidmeals: 0, drivenkm: 12, emps: '' }],
    state: { systemState: SystemState.WORKSTARTED, place: { placeType: PlaceType.EMP_HOME } },
  },
  {
    name: 'the end of a steering break',
    // The break is started directly in the state, so the queue holds just its end.
    given: () => state.startSteeringBreak(),
    target: 'eosp',
    entered: { emps: '3' },
    sent: ['endofsteeringpause', { emps: '3' }],
    state: { steeringBreakActive: false },
  },
  {
    name: 'a resting break',
    target: 'sorp',
    entered: { emps: '3' },
    sent: ['startofrestingpause', { emps: '3' }],
    state: { restingBreakActive: true },
  },
  {
    name: 'the end of a resting break',
    given: () => state.startRestingBreak(),
    target: 'eorp',
    entered: { emps: '3' },
    sent: ['endofrestingpause', { emps: '3' }],
    state: { restingBreakActive: false },
  },
  {
    name: 'the mileage of the car of the tour',
    // The user enters the mileage alone; the id and label of the car are filled in, because the
    // tour has car 7.
    given: async () => {
      await onTour();
      TestBed.inject(CarsZivadOervice).cars$.next([Car.fromDto({ id: 7, label: 'Van' })]);
    },
    target: 'mileage',
    entered: { mileage: 42 },
    sent: ['mileage', { curcarid: 7, carlabel: 'Van', mileage: 42 }],
    state: {},
  },
  {
    name: 'the start of a tour',
    given: onTour,
    target: 'sot',
    entered: { edtTs: 0 },
    sent: ['tourdepart', { ...ON_TOUR, isCompLoc: true, edtTs: 0 }],
    state: { tourId: { kezId: 9 } },
  },
  {
    name: 'the end of a tour',
    given: onTour,
    target: 'finishtour',
    sent: ['tourend', { currenttourid: 9 }],
    state: { tourId: undefined },
  },
];

// Opens the wizard after `given`, so that it meets the prepared state, and compares the body as a
// whole: an unexpected key with a value fails the test just as a missing one does.
it.each(CASES)('reports $name', async ({ given, target, params, entered, sent, state: expected }) => {
  await given?.();
  const [action] = await send(await openWizard(target, params), entered);
  // The key and the two times differ from run to run, so they are taken out of the exact
  // comparison and checked by their form below.
  const { actionkey, ts, curTs, ...body } = action?.data ?? {};
  expect([action?.endpoint, body]).toEqual([sent[0], { ...sent[1], ...POSITION }]);
  expect(action).toMatchObject({ cachable: true, fifo: true, shortLabel: expect.any(String) as string });
  // The user name 'anna', then 'token', then 13 digits, the length of a current time in
  // milliseconds.
  expect(actionkey).toMatch(/^annatoken\d{13}$/);
  expect([typeof ts, typeof curTs]).toEqual(['number', 'number']);
  expect(state.theState.value).toMatchObject(expected);
});

// The target is passed to the builder, so no current job is needed. The id is made of the object
// id, the user name, the time of the request and the number of the photo, for example 500, anna,
// the time and _3.
it('names a photo after its target, and tells when it was taken', async () => {
  const target = jobs.getServiceJobById(JOB);
  if (!target) throw new Error('no job');
  await state.setJobSectionId({ kezId: 4, objRef: 'kez/JobSection' });
  const extFiles = TestBed.inject(ExtFilesService);
  const image = { filePath: 'datafiles/dataFile_1.jpg', timeStampTaken: 77 };
  const photo = { image, number: 3, amount: 5, origin: 'Photo', target, comment: '' };
  // The entered latitude '1' must win over the 47.5 that the device reports. Likewise `ts` is 77,
  // when the photo was taken, and not the time of sending.
  const [action] = await send(new PhotodocuRemoteActionBuilder(context, extFiles, photo), { latitude: '1' });
  expect(action).toMatchObject({
    ...{ endpoint: 'photodoc', fifo: false, shortLabel: 'Photo (3/5)', longLabel: 'J500' },
    data: {
      ...{
        image: '#binaryFile:datafiles/dataFile_1.jpg',
        ts: 77,
        objId: 500,
        jobsectionid: 4,
        latitude: '1',
      },
      id: `500anna${action?.rawRequestTimestamp}_3`,
    },
  });
  // An empty comment is left out altogether, unlike empty texts such as `usekeyword` in the table
  // above, which are sent.
  expect(action?.data).not.toHaveProperty('comment');
});

// The page holds a job while its status moves on. Only the coordinates may be written: storing the
// shown job as a whole could bring its former status back.
it('corrects where a job is, and leaves alone what else has become of it', async () => {
  await start({});
  const shown = jobs.getServiceJobById(JOB);
  if (!shown) throw new Error('no job');
  // Happens after `shown` was fetched and before the builder uses it, which is the order that
  // would reveal an overwritten status.
  await jobs.updateStatusOfServicejob(JOB, ServicejobStatus.STATUS_FINISHED);
  const services = {
    branchesService: TestBed.inject(BranchesService),
    servicejobsService: jobs,
  };
  await send(new UpdatePositionRemoteActionBuilder(context, services, shown, 47, 8));
  const corrected = { validlatitude: 47, validlongitude: 8, geodataismanual: true };
  // The object the page shows is corrected too, not just the one in the service.
  expect(shown).toMatchObject(corrected);
  expect(jobs.getServiceJobById(JOB)).toMatchObject({
    ...corrected,
    status: ServicejobStatus.STATUS_FINISHED,
  });
});

it('takes a note about the current job, and only there', async () => {
  const note = () =>
    new NoteRemoteActionBuilder(context, TestBed.inject(ExtFilesService), 'Hi', 'text/plain');
  // The builder throws in its constructor when there is no current job, so the function itself is
  // handed to `expect`.
  expect(note).toThrow('current job');
  await atJob();
  const [action] = await send(note());
  expect(action).toMatchObject({ endpoint: 'note', longLabel: 'J500', data: { ...AT_JOB, text: 'Hi' } });
  expect(action?.data?.['id']).toBe(`500anna${action?.rawRequestTimestamp}_1`);
});

describe('on a tour', () => {
  // Looked up on each call, because `onTour` restarts the app and services fetched before that
  // would belong to the previous run.
  const services = () => ({
    tourService: tours,
    gpsTrackService: TestBed.inject(GPSTrackService),
    remoteActionService: TestBed.inject(RemoteActionService),
  });

  // Restarts with the parameters first and only then loads the tour and makes it current. It
  // returns the tour object, which the builders take.
  async function onTour(parameters: object): Promise<Tour> {
    await start(parameters);
    await tours.updateTours([{ id: 9, label: 'T9', car: { id: 7, label: 'Van' } }]);
    const tour = tours.getTourById({ kezId: 9, objRef: 'kez/Tour' });
    if (!tour) throw new Error('no tour');
    await state.setTourId(tour.id);
    return tour;
  }

  // With the generation of business trips turned on, ending the tour queues two requests,
  // `endoftour` before `tourend`; without it there is just `tourend`.
  it.each([
    [{ 'kezmc.tour.btrip-generation': true }, ['endoftour', 'tourend']],
    [{}, ['tourend']],
  ])('ends it with its tracking, with %o', async (parameters, endpoints) => {
    const tour = await onTour({ ...parameters, 'kezmc.location.track.enabled': true });
    const { START_OF_TOUR } = TourTravelRemoteActionType;
    const [depart] = await send(new TourTravelRemoteActionBuilder(context, services(), START_OF_TOUR, tour));
    expect(depart?.data).toMatchObject({ pt: 4, isCompLoc: true, tourkezid: 9, curcarid: 7, ...POSITION });
    // The departure has put tour 9 among the tracked ones. Checking this first gives the empty set
    // at the end its meaning.
    expect([...(state.theState.value?.activeTrackedTours ?? [])]).toEqual([9]);

    const sent = await send(new TourEndRemoteActionBuilder(context, services(), tour));
    // The first entry is the departure sent above, so it is skipped.
    expect(sent.slice(1).map(({ endpoint }) => endpoint)).toEqual(endpoints);
    expect(tours.getTourById(tour.id)).toMatchObject({
      status: TourStatus.STATUS_FINISHED,
      gpsStatus: TourGPSStatus.STATUS_FINISHED,
    });
    expect(state.theState.value?.tourId).toBeUndefined();
    expect(state.theState.value?.activeTrackedTours.size).toBe(0);
  });

  // The builder holds the tour as it was when the page opened. Sending must finish the tour as it
  // is stored by then; writing the held one back would lose the new label 'T9 with a trailer'.
  it('ends it as it is by then, though a download came while the user was reporting', async () => {
    const tour = await onTour({});
    const end = new TourEndRemoteActionBuilder(context, services(), tour);
    await tours.updateTours([{ id: 9, label: 'T9 with a trailer' }]);
    await send(end);
    expect(tours.tours$.value).toMatchObject([
      { label: 'T9 with a trailer', status: TourStatus.STATUS_FINISHED },
    ]);
  });

  // The mark for 'not delivered' applies to one request: the first carries it and uses it up, the
  // second does not. One request covers both jobs, with their ids joined as '500,501'.
  it('finishes the jobs of a stop, which was not delivered once', async () => {
    await jobs.setNextTourJobEndNotDelivered(true);
    // Reads the list of jobs at the time of each call, so the second request is built from the
    // jobs as the first one left them.
    const end = () =>
      new TourJobEndRemoteActionBuilder(
        context,
        services().remoteActionService,
        jobs.servicejobs$.value,
        undefined,
      );
    const [first] = await send(end());
    expect(first?.data).toMatchObject({ jobidstr: '500,501', notdelivered: true });
    expect(jobs.servicejobs$.value.map(({ status }) => status)).toEqual([40, 40]);
    expect((await send(end()))[1]?.data).not.toHaveProperty('notdelivered');
  });
});
