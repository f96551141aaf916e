/*
 * Tests the planning service on a simulated device against a backend that is started once for all
 * tests. Each test gets a new device with its employees loaded. Calling `start` again within a
 * test restarts the device, which shows what was really stored.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import { Servicejob } from '../../_model/servicejob';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { EmployeeZivadOervice } from '../employee/employee-zivad-oervice';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { EmpJobMappingsZivadOervice } from './emp-job-mappings-zivad-oervice';

const HOUR = 60 * 60 * 1000;
/**
 * The times hang on the current day because the service compares with the real clock.
 */
const NOON = new Date().setHours(12, 0, 0, 0);
const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };
const MIDNIGHT = new Date().setHours(0, 0, 0, 0);

describe('the planning', () => {
  let backend: Backend;
  let device: DayDevice;
  let service: EmpJobMappingsZivadOervice;
  let employees: EmployeeZivadOervice;
  let state: GeneralClientStateService;

  async function start(showsTeams: boolean): Promise<void> {
    device.restart();
    const parameters = new AppParameter({ 'kezmc.menu.show.teamchooser': showsTeams });
    // Set before the planning service is fetched, since `updateTeam` reads the current parameters
    // and does nothing without them.
    (await device.get(AppParameterZivadOervice)).appParameters$.next(parameters);
    state = await device.get(GeneralClientStateService);
    employees = await device.get(EmployeeZivadOervice);
    service = await device.get(EmpJobMappingsZivadOervice);
  }
  const team = () => employees.team$.value?.map(({ id }) => id.kezId).sort();

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    device = new DayDevice(backend);
    await start(true);
    // The tests take their ids from these employees, and the service drops ids it cannot find.
    await employees.sync(APILevel.UNKNOWN);
  });

  afterAll(() => backend.close());

  it('joins the rows of a crew, with what the first one says', async () => {
    const row = {
      jobid: 500,
      plannedfromts: NOON,
      sortvalue: '1',
      carid: 3,
      orderitemid: 7,
      comment: 'Ladder',
    };
    // Rows one, two and four agree in job, time and sort value and become one crew. The third
    // differs in the sort value, so employee 12 is in a second crew too. The flags come as text
    // and as a boolean, and 'false' must not count as set.
    await service.updateEmpJobMapping([
      { ...row, empid: 11 },
      { ...row, empid: 12, isborrowed: 'true', islent: 'false', comment: 'x' },
      { ...row, empid: 12, sortvalue: '2' },
      { ...row, empid: 13, islent: true },
    ]);
    const [crew, other] = service.empJobMappings$.value ?? [];
    expect(crew).toMatchObject({
      ...{ jobid: JOB, empids: [11, 12, 13], borrowedEmps: [12], lentEmps: [13], comment: 'Ladder' },
      orderitemid: { kezId: 7, objRef: 'kez/OrderItem' },
    });
    expect(other?.empids).toEqual([12]);
    // After the restart the two crews can only come from the storage.
    await start(true);
    expect(service.empJobMappings$.value).toHaveLength(2);
  });

  it('tells what is planned for today and later', async () => {
    // The first time is a millisecond before today, the second the first moment of today, which
    // must count.
    const times = [MIDNIGHT - 1, MIDNIGHT, NOON, NOON + 24 * HOUR];
    const [me, colleague] = (employees.employees$.value ?? []).map(({ id }) => id.kezId);
    // Makes four crews of three, since the time is part of what joins them. No employee is
    // expected to have the id 99999.
    await service.updateEmpJobMapping(
      times.flatMap((plannedfromts) =>
        [me, colleague, 99999].map((empid) => ({ jobid: 500, empid, plannedfromts })),
      ),
    );
    const timesOf = (mappings: { plannedfromts?: number }[]) =>
      mappings.map(({ plannedfromts }) => plannedfromts);
    expect(timesOf(service.getUpcomingEmpJobMappingForSjobId(JOB))).toEqual(times.slice(1));
    // Midnight and noon are both today, and the first in the list is given.
    expect(service.getEmpJobMappingForSjobIdAndDay(JOB, NOON)?.plannedfromts).toBe(MIDNIGHT);
    expect(service.getEmpJobMappingForSjobIdAndDay(undefined, NOON)).toBeUndefined();
    // Two crews of today name the same people, yet each comes once, and the unknown id is left
    // out.
    expect(service.getTodaysPlannedEmployees().map(({ id }) => id.kezId)).toEqual([me, colleague]);
    expect(service.getTodaysPlannedCar()).toBeUndefined();
  });

  it('makes the first crew of today the team, again after each download', async () => {
    const others = (employees.employees$.value ?? [])
      .map(({ id }) => id.kezId ?? 0)
      .filter((id) => id !== employees.me$.value?.id.kezId);
    const [ann = 0, bob = 0] = others;
    // Yesterday's crew stands first and must be passed over. Of the two crews of today, job 501
    // comes before job 502 and gives the team.
    const plan = (empid: number) => [
      { jobid: 500, empid: bob, plannedfromts: NOON - 24 * HOUR },
      { jobid: 501, empid, plannedfromts: NOON, leader: ann },
      { jobid: 502, empid: others[2], plannedfromts: NOON },
    ];
    await service.updateEmpJobMapping(plan(ann));
    expect(team()).toContain(ann);
    // The service itself only emits the leader. This checks that the client state has followed.
    expect(state.theState.value?.currentTeamLeader?.kezId).toBe(ann);
    await service.updateEmpJobMapping(plan(bob));
    expect(team()).toContain(bob);
    expect(team()).not.toContain(ann);

    // Emptied by hand after today's update. Neither activation nor start may bring the crew back,
    // because the stored time is from today.
    await employees.updateTeam([]);
    device.isActive$.next(true);
    await service.initializeCompleted();
    expect(team()).not.toContain(bob);
    await service.reset();
    device.isActive$.next(true);
    // The activation starts the update without anyone awaiting it, so the test has to poll.
    await vi.waitFor(() => expect(team()).toContain(bob));
  });

  it('leaves a team that was picked by hand until the server plans another one', async () => {
    const [ann = 0, bob = 0] = (employees.employees$.value ?? [])
      .map(({ id }) => id.kezId ?? 0)
      .filter((id) => id !== employees.me$.value?.id.kezId);
    const planned = [{ jobid: 501, empid: ann, plannedfromts: NOON }];
    await service.updateEmpJobMapping(planned);
    await employees.updateTeam([{ kezId: bob, objRef: 'kez/Employee' }]);
    // Goes through the steps of a sync, with clearing and storing in one transaction. Without rows
    // the planning is not touched at all.
    const download = async (rows?: object[]) => {
      await service.presync();
      if (rows)
        await TestBed.inject(DbPersistenceService).transaction(async (within) => {
          await service.clear(within);
          await service.updateEmpJobMapping(rows, within);
        });
      await service.postsync();
    };
    // Some job sources bring no planning at all.
    await download();
    // Also clears the stored time, so the activation below does look for a crew. It then finds
    // just the mapping made on the device, which must not become the team.
    await download([]);
    await service.createEmpJobMappingForToday(Servicejob.fromDto({ secondaryid: 1 }));
    await download();
    device.isActive$.next(true);
    await service.initializeCompleted();
    expect(team()).toEqual([bob]);
    // With a crew in the rows `postsync` sets the team, although the user had picked another.
    await download(planned);
    expect(team()).toEqual([ann]);
  });

  it('leaves the team alone where users do not choose one', async () => {
    await start(false);
    const before = team();
    const someone = employees.employees$.value?.at(-1)?.id.kezId;
    // The crew is planned for today, so the parameter alone keeps it from becoming the team.
    await service.updateEmpJobMapping([{ jobid: 500, empid: someone, plannedfromts: NOON }]);
    expect(team()).toEqual(before);
  });

  it('has a job of the device until that is done', async () => {
    const jobs = [1, 2].map((secondaryid) => Servicejob.fromDto({ secondaryid }));
    // Both are pushed to the same list before either is stored, so neither may get lost or be
    // stored twice.
    await Promise.all(jobs.map((job) => service.createEmpJobMappingForToday(job)));
    await start(true);
    const [first, second] = jobs;
    // Such jobs are told apart by their secondary id.
    expect(service.getUpcomingEmpJobMappingForSjobId(first?.id)).toMatchObject([
      { startatflag: 'D', sortvalue: '0000', jobid: { secondaryId: 1 } },
    ]);
    if (first) await service.removeEmpJobMapping(first);
    expect(service.empJobMappings$.value?.map(({ jobid }) => jobid.secondaryId)).toEqual([
      second?.id.secondaryId,
    ]);
  });
});
