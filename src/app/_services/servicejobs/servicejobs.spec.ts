/*
 * Tests the jobs service together with its real neighbours, against a back end started once for
 * the suite and a device made anew for each test. The tests drive the public methods and look at
 * the published lists and at the requests that the back end received. Many of them start the app a
 * second time and repeat the check, which shows that a change was stored and not just displayed.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { ServicejobStatus } from '../../_model/servicejob';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { UpdateModelObjectService } from '../update-model-object/update-model-object.service';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';

const TODAY = Date.now();
/**
 * 86,400,000 ms later, enough to move a plan out of today.
 */
const TOMORROW = TODAY + 24 * 60 * 60 * 1000;

/**
 * In the form in which the back end sends a branch. The first test expects its address, location,
 * person and phone number in the job created for it.
 */
const BRANCH = {
  id: 70,
  label: 'Customer',
  location: { id: 7, label: 'Alps' },
  fullstreet: 'Main street 1',
  pcdecity: '6020 Innsbruck',
  defaultperson: { id: 8, label: 'Ann' },
  defaultpersonphone: '0512',
};

describe('the jobs', () => {
  let backend: Backend;
  let device: DayDevice;

  // A second call within a test stands for a restart of the app: the services are new, while the
  // stored data is still there. The jobs come last because their service takes the other three in
  // its constructor.
  async function start() {
    device.restart();
    await device.get(BadgesZivadOervice);
    return {
      branches: await device.get(BranchesZivadOervice),
      mappings: await device.get(EmpJobMappingsZivadOervice),
      jobs: await device.get(ServicejobsZivadOervice),
    };
  }
  const labelsOf = (jobs: ServicejobsZivadOervice) => jobs.servicejobs$.value.map(({ label }) => label);
  const planned = (jobs: ServicejobsZivadOervice) => jobs.plannedServicejobs$.value.map(({ label }) => label);

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    // Without this the requests of one test would be counted in the next, as the back end is
    // shared by the suite.
    backend.reset();
    device = new DayDevice(backend);
  });

  afterAll(() => backend.close());

  it('have one that the user creates at once, planned for today, and keep it', async () => {
    const { branches, jobs } = await start();
    await branches.updateBranches([BRANCH]);
    await jobs.createServicejob({
      appaccountingnumber: 'A1',
      accountingnumber: 'A1',
      name: 'Pump',
      branchid: 70,
    });
    await jobs.createServicejob({ appaccountingnumber: 'A2', name: 'Roof', street: 'Side street' });
    // Both jobs reach the back end under the number from the app, though the second was entered
    // without an `accountingnumber`. That one is also missing from its label below: "Roof" as
    // against "A1 Pump".
    expect(backend.requests.map(({ endpoint, body }) => [endpoint, body.accnumber])).toEqual([
      ['jobcreation', 'A1'],
      ['jobcreation', 'A2'],
    ]);

    const again = (await start()).jobs;
    // The planned list may be filled later than the services are ready, so it is waited for.
    await vi.waitFor(() => expect(planned(again)).toEqual(['A1 Pump', 'Roof']));
    // The first job takes its address and contact from branch 70. The second has only what was
    // entered: a street without a number, which leaves a blank at the end, and a branch without an
    // id.
    expect(again.servicejobs$.value).toMatchObject([
      {
        id: { secondaryId: 1 },
        status: ServicejobStatus.STATUS_CREATED,
        branch: { id: { kezId: 70 } },
        location: { label: 'Alps' },
        fullstreet: 'Main street 1',
        pcdecity: '6020 Innsbruck',
        validpersonstring: 'Ann',
        validphonenumber: '0512',
      },
      { id: { secondaryId: 2 }, fullstreet: 'Side street ', branch: { id: {} } },
    ]);
  });

  it('never use the number of one that the user created for another', async () => {
    const { jobs } = await start();
    await jobs.createServicejob({ appaccountingnumber: 'A1' });
    // The reset removes the job but must not start the count again: the next one gets 2, not 1.
    await jobs.reset();
    expect(jobs.servicejobs$.value).toEqual([]);
    await jobs.createServicejob({ appaccountingnumber: 'A2' });
    expect(jobs.servicejobs$.value[0]?.id.secondaryId).toBe(2);
  });

  it('are planned as often as the back end plans them for today', async () => {
    const { jobs, mappings } = await start();
    await jobs.receiveServicejobs(
      [
        { id: 1, label: 'J1' },
        { id: 2, label: 'J2' },
      ],
      [],
    );
    // Job 1 is planned twice today and appears twice. Job 3 has a plan but is not on the device,
    // and job 2 is planned for tomorrow, so neither appears.
    await mappings.updateEmpJobMapping([
      { jobid: 1, empid: 11, plannedfromts: TODAY, sortvalue: '1' },
      { jobid: 1, empid: 11, plannedfromts: TODAY, sortvalue: '2' },
      { jobid: 3, empid: 11, plannedfromts: TODAY },
      { jobid: 2, empid: 11, plannedfromts: TOMORROW },
    ]);
    await vi.waitFor(() => expect(planned(jobs)).toEqual(['J1', 'J1']));
  });

  it('change one by one, those of the back end and those of the device', async () => {
    const { jobs } = await start();
    await jobs.receiveServicejobs(
      [
        { id: 1, label: 'J1', status: 20 },
        { id: 2, label: 'J2', status: 20 },
      ],
      [],
    );
    for (const name of ['D1', 'D2']) await jobs.createServicejob({ appaccountingnumber: name, name });
    // The downloaded J1 and J2 come first, then D1 and D2, so `own` is D2.
    const [first, , , own] = jobs.servicejobs$.value;
    await jobs.updateStatusOfServicejob(own?.id, ServicejobStatus.STATUS_IN_PROGRESS);
    // Without an id nothing may change; no job below has the finished status.
    await jobs.updateStatusOfServicejob(undefined, ServicejobStatus.STATUS_FINISHED);
    if (first) {
      first.paidAmtCash = 12;
      await jobs.updateServicejob(first);
    }
    // The array is complete before the loop begins, so the app has already restarted when the
    // first service is checked. Its list is still the one from before.
    for (const { jobs: each } of [{ jobs }, await start()])
      expect(
        Object.fromEntries(each.servicejobs$.value.map((job) => [job.label, [job.status, job.paidAmtCash]])),
      ).toEqual({
        J1: [20, 12],
        J2: [20, 0],
        D1: [10, 0],
        D2: [30, 0],
      });
  });

  it('keep everything that one transaction changes of them, one step after the other', async () => {
    const { jobs } = await start();
    await jobs.receiveServicejobs([{ id: 1, label: 'J1', status: 20 }], []);
    const id = { kezId: 1, objRef: 'kez/ServiceJob' };
    const values = TestBed.inject(UpdateModelObjectService);
    // Three changes of one job, each building on the one before. Had the copy been read without
    // `within`, saving it would bring back the job without the text "Sealed".
    await TestBed.inject(DbPersistenceService).transaction(async (within) => {
      await values.updateServiceJob(id, new Map([['additionalinfotext', 'Sealed']]), within);
      const paid = jobs.getServiceJobById(id, within)?.copy();
      if (paid) await jobs.updateServicejob(Object.assign(paid, { paidAmtCash: 12 }), within);
      await jobs.updateStatusOfServicejob(id, ServicejobStatus.STATUS_FINISHED, within);
      // Outside the transaction the job looks untouched until the commit: status 20 and nothing
      // paid.
      expect(jobs.getServiceJobById(id)).toMatchObject({ status: 20, paidAmtCash: 0 });
    });
    for (const { jobs: each } of [{ jobs }, await start()])
      expect(each.servicejobs$.value).toMatchObject([
        { status: ServicejobStatus.STATUS_FINISHED, paidAmtCash: 12, additionalinfotext: 'Sealed' },
      ]);
  });

  it('lose one that the user gives back, but none that only the device has', async () => {
    const { jobs } = await start();
    await jobs.receiveServicejobs([{ id: 1, label: 'J1', accountingnumber: 'N1' }], []);
    await jobs.createServicejob({ appaccountingnumber: 'D1', name: 'D1' });
    // A screen may still hold the jobs of before.
    const held = jobs.servicejobs$.value;
    // Loads the list anew, so that `held` has other objects than the list. Removing them works
    // only if jobs are compared by id.
    await jobs.initialize();
    for (const job of held) await jobs.unassignServicejob(job);
    // The first request is the creation of D1 and is skipped. Giving back D1 is reported as well,
    // yet the job stays on the device.
    expect(backend.requests.slice(1)).toMatchObject([
      {
        endpoint: 'unassignservicejob',
        body: { sjobid: 1, sjobkey: 'N1', skey: 'N1', objRef: 'kez/ServiceJob' },
      },
      { endpoint: 'unassignservicejob', body: { sjobkey: 'D1' } },
    ]);
    expect(labelsOf(jobs)).toEqual(['D1']);
    expect(labelsOf((await start()).jobs)).toEqual(['D1']);
  });

  it('take in those of tickets, marked unless they are the user’s own', async () => {
    const { jobs } = await start();
    await jobs.receiveServicejobs([{ id: 1, label: 'J1' }], []);
    // The second round meets J2 already in the list. It must keep its mark, and J1, which came
    // with the normal download, must still have none.
    for (let download = 0; download < 2; download++)
      await jobs.addDeficiencyTicketServicejobs([
        { id: 1, label: 'J1 leaks' },
        { id: 2, label: 'J2 leaks' },
      ]);
    for (const { jobs: each } of [{ jobs }, await start()])
      expect(each.servicejobs$.value.map((job) => [job.label, job.loadedByDeficiencyTicket]).sort()).toEqual([
        ['J1 leaks', false],
        ['J2 leaks', true],
      ]);
  });

  it('free the counters of forms of those that are gone, when the app comes to the front', async () => {
    const { jobs } = await start();
    await jobs.receiveServicejobs([{ id: 1, label: 'J1' }], []);
    const badges = TestBed.inject(BadgesZivadOervice);
    // Only the counter of job 2 may go, as that job is not on the device. The tour stop has the
    // same number but another type, and the last key names no single job.
    const amounts = {
      '5;kez/ServiceJob;1': 2,
      '5;kez/ServiceJob;2': 1,
      '5;kez/TourStop;2': 1,
      '5;kez/ServiceJob': 1,
    };
    await badges.setMultiInstanceAmountBadge(amounts);
    // The app comes to the front, which loads the jobs again and then clears the counters.
    device.isActive$.next(true);
    const { '5;kez/ServiceJob;2': _, ...left } = amounts;
    await vi.waitFor(() => expect(badges.badges$.value.multiinstanceamount).toEqual(left));
  });

  it('hand a mark of a form to the next request only', async () => {
    const { jobs } = await start();
    expect(await jobs.getFinishWithNextServicejobStatusChange()).toBeUndefined();
    expect(await jobs.getTourJobStatusEndNotDelivered()).toBe(false);
    const job = { kezId: 1, objRef: 'kez/ServiceJob' };
    await jobs.setFinishWithNextServicejobStatusChange({ job, isReported: false });
    await jobs.setNextTourJobEndNotDelivered(true);
    // Clearing takes away the finish mark, while the mark for the end at a tour stop outlives it.
    await jobs.clear();
    expect(await jobs.getFinishWithNextServicejobStatusChange()).toBeUndefined();
    expect(await jobs.getTourJobStatusEndNotDelivered()).toBe(true);
  });
});
