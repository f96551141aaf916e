/*
 * Exercises the working state through sequences of user actions and restarts of the app. start()
 * restarts the device, sets the parameters and fetches the services anew, so whatever a test
 * expects to survive it has to have been stored. state() returns the live object, which the
 * service alters in place; tests that look back in time therefore copy values out of it first.
 * Where an expectation follows a call without an await, it checks that the change reaches memory
 * at once.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { ClientState, SystemState } from '../../_model/client-state';
import { PlaceType } from '../../_model/place';
import { ServicejobStatus } from '../../_model/servicejob';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { InitializeStatus } from '../initialize/initialize-aware';
import { whenSettled } from '../initialize/when-settled';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { GeneralClientStateService } from './general-client-state.service';

const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };
const OTHER_JOB = { kezId: 501, objRef: 'kez/ServiceJob' };
const SECTION = { kezId: 31, objRef: 'kez/JobSection' };
const BRANCH = { kezId: 70, objRef: 'kez/Branch' };
const TOUR = { kezId: 9, objRef: 'kez/Tour' };
const HOME = { placeType: PlaceType.EMP_HOME };

describe('the working state', () => {
  let backend: Backend;
  let device: DayDevice;
  let service: GeneralClientStateService;
  let jobs: ServicejobsZivadOervice;

  // The parameters are set before the state service is fetched, so its first beginDay() can find
  // them. jobs and service are assigned again here; a reference kept from before a restart belongs
  // to the old run.
  async function start(parameters: object = {}): Promise<void> {
    device.restart();
    (await device.get(AppParameterZivadOervice)).appParameters$.next(new AppParameter(parameters));
    jobs = await device.get(ServicejobsZivadOervice);
    service = await device.get(GeneralClientStateService);
  }

  function state(): ClientState {
    const { value } = service.theState;
    if (!value) throw new Error('not loaded');
    return value;
  }
  // Reads the current list on each call, which lets it be polled. Undefined if the job is not in
  // the list.
  const statusOf = ({ kezId }: typeof JOB) =>
    jobs.servicejobs$.value.find(({ id }) => id.kezId === kezId)?.status;
  // Gives 00:01 of a day as a timestamp. setDate() carries over the end of a month: 31 January
  // plus 1 is 1 February. Days count from the clock in force, so under a faked clock from the
  // faked day.
  const atMidnight = (days: number) => {
    const date = new Date();
    date.setDate(date.getDate() + days);
    return date.setHours(0, 1, 0, 0);
  };

  beforeAll(async () => {
    backend = await startBackend();
  });

  // The backend is shared by all tests, while each of them gets a device of its own.
  beforeEach(async () => {
    device = new DayDevice(backend);
    await start();
    // The travel test relies on the status 20 given here.
    await jobs.receiveServicejobs(
      [JOB, OTHER_JOB].map(({ kezId: id }) => ({ id, label: `J${id}`, status: 20 })),
      [],
    );
  });

  // Otherwise the faked date of one test would still hold in those after it.
  afterEach(() => vi.useRealTimers());
  afterAll(() => backend.close());

  // The rows hold functions because the table is built before beforeEach assigns service.
  it.each([
    ['a pause', SystemState.PAUSESTARTED, () => service.startPause(), () => service.stopPause()],
    ['a wait', SystemState.WAITSTARTED, () => service.startWait(), () => service.stopWait()],
    [
      'a type of work',
      SystemState.CUSTOMWORKTYPE,
      () => service.startCustomWorkType({ kezId: 3, objRef: 'kez/WorkType' }),
      () => service.stopCustomWorkType(),
    ],
  ])('returns from %s to where the user was', async (_, expected, begin, end) => {
    await begin();
    expect(state().getSystemState()).toBe(expected);
    await end();
    expect(state().getSystemState()).toBe(SystemState.WORKSTARTED);
    expect(state().customWorkTypeId).toBeUndefined();
    // Second round, with a job that is selected but was not started: the selection alone makes the
    // return lead to SERVICEJOBSTARTED.
    await service.setServicejobId(JOB);
    await begin();
    await end();
    expect(state().getSystemState()).toBe(SystemState.SERVICEJOBSTARTED);
  });

  it('begins, suspends and finishes the current job, and is the same after a restart', async () => {
    await service.setServicejobId(JOB);
    await service.startServicejob();
    // Without a transaction startServicejob() does not wait for the status, so it has to be
    // polled.
    await vi.waitFor(() => expect(statusOf(JOB)).toBe(ServicejobStatus.STATUS_IN_PROGRESS));
    const before = JSON.stringify(state());
    await start();
    expect(JSON.stringify(state())).toBe(before);

    const seen: unknown[] = [];
    // The values are picked out at each emission. Collecting the state itself would give the same
    // object each time, in its final form.
    service.theState.subscribe((each) => seen.push([each?.getSystemState(), each?.serviceJobId]));
    await service.stopWorking();
    // The first entry is what a BehaviorSubject hands over on subscribing. The other two come from
    // stopServicejob() and leaveWork(), in that order.
    expect(seen.slice(1)).toEqual([
      [SystemState.WORKSTARTED, undefined],
      [SystemState.NONE, undefined],
    ]);
    await vi.waitFor(() => expect(statusOf(JOB)).toBe(ServicejobStatus.STATUS_SUSPENDED));
    await service.setServicejobId(OTHER_JOB);
    // This job was not started before; the update needs only the selection.
    await service.stopServicejob(true);
    await vi.waitFor(() => expect(statusOf(OTHER_JOB)).toBe(ServicejobStatus.STATUS_FINISHED));
  });

  it('travels on business from home until the return', async () => {
    await service.updatePlace(PlaceType.EMP_HOME);
    await service.setDpFlag('dpd');
    // The user departs from home, a base of trips, which opens the trip.
    await service.startTravel(JOB);
    expect(state()).toMatchObject({ activeBtrip: true, targetServiceJobId: JOB, place: undefined });
    await service.stopTravel();
    expect(state()).toMatchObject({ serviceJobId: JOB, lastKnownPlace: { sjobId: JOB }, activeBtrip: true });
    expect(state().getSystemState()).toBe(SystemState.SERVICEJOBSTARTED);
    // Arriving makes the job current but leaves its status as it was received.
    expect(statusOf(JOB)).toBe(20);

    // A target of before must not come back.
    await service.startTravel(OTHER_JOB);
    // The journey to 501 has not ended. If its target remained, stopTravel() would arrive at that
    // job, since it looks for a job before a branch.
    await service.startTravel(undefined, undefined, BRANCH);
    await service.stopTravel();
    expect(state()).toMatchObject({ serviceJobId: undefined, branchId: BRANCH });
    // Coming back to a base ends the trip and takes the flag with it.
    await service.startTravel(undefined, HOME);
    await service.stopTravel();
    expect(state()).toMatchObject({ activeBtrip: false, dpFlag: undefined, place: HOME });
    // No target is left by now, so the place is made from undefined and gets the title for other
    // places.
    await service.stopTravel();
    expect(state().place?.title).toBe('PLACE.PLACETYPE.OTHER.TITLE');
    // updatePlace() treats NO_PLACE as falsy and drops the text together with the place.
    await service.updatePlace(PlaceType.NO_PLACE, 'Fair');
    expect(state().place).toBeUndefined();
  });

  it('brings back the section of a job, and sends nothing with that of another', async () => {
    await service.setServicejobId(JOB);
    await service.setJobSectionId(SECTION);
    // Not awaited yet: the section of the first job has to be gone before anything is fetched for
    // the second.
    const other = service.setServicejobId(OTHER_JOB);
    expect(state().jobSectionId).toBeUndefined();
    await other;
    expect(state().jobSectionId).toBeUndefined();
    await service.setServicejobId(JOB);
    expect(state().jobSectionId).toEqual(SECTION);
    // Deselecting is no move, so the last known place remains job 500.
    await service.setServicejobId(undefined);
    expect(state().lastKnownPlace).toEqual({ sjobId: JOB });
  });

  it('is not at what was only looked at when the app ended', async () => {
    await service.setServicejobId(JOB);
    await service.startServicejob();
    await service.enterBranch(BRANCH);
    // From here on things are only looked at: job 501, a ticket, branch 71 and a tour stop. Job
    // 500 was started and branch 70 entered, so the restart leads back to those two.
    await service.setServicejobId(OTHER_JOB);
    await service.setDeficiencyTicketId({ kezId: 4, objRef: 'kez/DeficiencyTicket' });
    await service.setBranchId({ ...BRANCH, kezId: 71 });
    await service.setTourStopId({ kezId: 1, objRef: 'kez/TourStop' });
    await start();
    expect(state()).toMatchObject({ serviceJobId: JOB, branchId: BRANCH });
    expect([state().deficiencyTicketId, state().tourStopId]).toEqual([undefined, undefined]);
  });

  it('has left what was only looked at before anybody sees it, also with a full storage', async () => {
    await service.setServicejobId(JOB);
    await service.startServicejob();
    await service.setJobSectionId(SECTION);
    await service.setServicejobId(OTHER_JOB);
    await service.setTourStopId({ kezId: 1, objRef: 'kez/TourStop' });
    await service.setTemporarySelectedTourId(TOUR);
    device.restart();
    // Transactions are refused from now on. Loading has to succeed nevertheless: that the
    // temporary tour cannot be removed from storage is only logged.
    const full = vi.spyOn(DbPersistenceService.prototype, 'transaction').mockRejectedValue(new Error('full'));
    const seen: unknown[] = [];
    // Injected and subscribed to without a wait in between, so that no state is missed.
    const started = TestBed.inject(GeneralClientStateService);
    // Leaves out the undefined from before loading, which makes seen[0] the first state a
    // subscriber gets.
    started.theState.subscribe(
      (each) => each && seen.push([each.serviceJobId, each.jobSectionId, each.tourStopId]),
    );
    const status = await whenSettled(started);
    full.mockRestore();
    expect(status).toBe(InitializeStatus.INITIALIZED);
    // Had the state been emitted before leaveObjects() was through, job 501 or the tour stop would
    // show up here.
    expect(seen[0]).toEqual([JOB, SECTION, undefined]);
    // Gone from memory although storing the change has failed.
    expect(started.theState.value?.tourId).toBeUndefined();
  });

  it('stays at the customer and the job of a break that began in a version that only knew the current ones', async () => {
    await service.enterBranch(BRANCH);
    await service.setServicejobId(JOB);
    await service.startServicejob();
    await service.startPause();
    // Takes out the four members such a version did not store. If their absence were read as no
    // job at work and no branch entered, leaveObjects() would clear both the job and the branch.
    const {
      jobAtWorkId: _new,
      isJobAtWorkKnown: _too,
      enteredBranchId: _newer,
      isEnteredBranchKnown: _also,
      ...stored
    } = { ...state() } as Record<string, unknown>;
    // Has to be the key that the service loads its state from.
    await TestBed.inject(CommittedKeyValuesService).store('state', stored);
    await start();
    expect(state()).toMatchObject({ serviceJobId: JOB, jobAtWorkId: JOB, branchId: BRANCH });
    await service.stopPause();
    expect(state().getSystemState()).toBe(SystemState.SERVICEJOBSTARTED);
  });

  it('records each tour once', async () => {
    // Starts at -1 because subscribing delivers the current value and brings the count to 0.
    let emissions = -1;
    service.theState.subscribe(() => emissions++);
    await service.addActiveTrackedTour(TOUR);
    await service.addActiveTrackedTour(TOUR);
    // Tour 8 is not tracked. Like the second add, this returns early, which leaves a single
    // emission.
    await service.removeActiveTrackedTour({ ...TOUR, kezId: 8 });
    expect([emissions, [...state().activeTrackedTours]]).toEqual([1, [9]]);
    await service.removeActiveTrackedTour(TOUR);
    expect(state().activeTrackedTours.size).toBe(0);
  });

  it('finds the object of a form, also of a tour that is only picked', async () => {
    await TestBed.inject(TourZivadOervice).updateTours([{ id: 9, label: 'T9' }]);
    await service.setTemporarySelectedTourId(TOUR);
    const stop = { kezId: 1, objRef: 'kez/TourStop' };
    // The id belongs to a tour stop and is therefore ignored for a tour. Only the temporary
    // selection has been set so far.
    expect(service.getKezObjectForForm('kez/Tour', stop)?.label).toBe('T9');
    expect(service.getKezObjectForForm('kez/ServiceJob', JOB)?.label).toBe('J500');
    // The id does not fit here either, and no job is selected to fall back on.
    expect(service.getKezObjectForForm('kez/ServiceJob', stop)).toBeUndefined();
    expect(service.getKezObjectForForm('kez/Car', undefined)).toBeUndefined();
    await service.setTourIdFromTemporarySelectedTourId();
    expect(state()).toMatchObject({ tourId: TOUR, temporarySelectedTourId: undefined });
  });

  it.each([
    [false, SystemState.SERVICEJOBSTARTED, JOB],
    [true, SystemState.NONE, undefined],
  ])(
    'moves the night away to the next day, once, and ends the work: %s',
    async (endsWork, systemState, job) => {
      // The parameter is handed over as text, 'true' or 'false'.
      const parameters = { 'kezmc.reset.workstate.ondaychange': String(endsWork) };
      await start(parameters);
      await service.setServicejobId(JOB);
      await service.startServicejob();
      await service.setCurrentDayIsHomeOffice(true);
      await service.setCurrentDayExternalStay(true);
      // Only Date is faked. Timers stay real, so asynchronous work such as storing can go on.
      vi.useFakeTimers({ toFake: ['Date'], now: atMidnight(1) });
      device.isActive$.next(true);
      // A second run of the day change would read the stay that the first has just reset, and
      // lastDayExternalStay would become false.
      device.isActive$.next(true);
      const flags = {
        currentDayIsHomeOfficeDay: false,
        currentDayExternalStay: false,
        lastDayExternalStay: true,
      };
      // Nothing is awaited before this: the day change reaches memory while isActive$ is still
      // emitting.
      expect(state()).toMatchObject({ ...flags, serviceJobId: job });
      expect(state().getSystemState()).toBe(systemState);

      // Still the same day, now after a restart. The stored timestamp has to hold back another
      // run.
      await start(parameters);
      expect(state()).toMatchObject(flags);
      vi.setSystemTime(atMidnight(2));
      device.isActive$.next(true);
      // No stay was noted since the last change of day, so the night away no longer counts.
      expect(state().lastDayExternalStay).toBe(false);
    },
  );

  it('begins anew when it is cleared or cannot be read', async () => {
    await service.startWorking();
    await service.clear();
    await start();
    expect(state().getSystemState()).toBe(SystemState.NONE);
    await service.startWorking();
    // Text that breaks off and is not valid JSON, so reading fails and readState() begins with a
    // new state.
    await device.preferences.set('state', '{"systemS');
    await start();
    expect(state().getSystemState()).toBe(SystemState.NONE);
  });

  it('keeps what others change while a request is being queued in vain', async () => {
    await service.startWorking();
    await service.setBranchId(BRANCH);
    const other = { ...BRANCH, kezId: 71 };
    let meanwhile: Promise<unknown> | undefined;
    // The transaction makes three changes of its own and then fails, while two changes without it
    // come in between.
    const pause = TestBed.inject(DbPersistenceService).transaction(async (within) => {
      await service.startPause(within);
      await service.setTourId(TOUR, within);
      // The user taps on.
      meanwhile = Promise.all([service.enterBranch(other), service.setTourStopId(undefined)]);
      await service.setDpFlag('dpd', within);
      throw new Error('The disk is full');
    });
    await expect(pause).rejects.toThrow('disk is full');
    // The user's own changes belong to no transaction and have to succeed although the other one
    // was rolled back.
    await meanwhile;
    // The first round checks the state in memory, the second what a restart reads from storage.
    for (const restarts of [false, true]) {
      if (restarts) await start();
      expect(state().getSystemState()).toBe(SystemState.WORKSTARTED);
      // The transaction did not touch these members, so branch 71 stays instead of the earlier 70.
      expect(state()).toMatchObject({ branchId: other, lastKnownPlace: { branchId: other } });
      expect([state().tourId, state().dpFlag]).toEqual([undefined, undefined]);
    }
  });
});
