/*
 * Runs the real service, DAO and module against a test backend and a simulated device. The tests
 * set the reply of syncemployees, sync, and compare the ids in the three subjects; many then
 * restart the device to see whether the store holds the same people. Failures are provoked from
 * outside, with SQL triggers, HTTP statuses or a rejected preference write. One backend serves all
 * tests and is reset before each, while the device is new every time.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import type { Employee } from '../../_model/employee';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { APILevel } from '../communication/api-level';
import { EmployeeZivadOervice } from './employee-zivad-oervice';
import { EmployeeModule } from './employee.module';

/**
 * The capitals matter if the device signs in with another case, since names are compared in lower
 * case.
 */
const ME = { id: 1, label: 'Me', appusername: 'ANNA' };
/**
 * Builds a record as the server sends it. Without a supervisor, the spread of undefined adds
 * nothing, so assignedsvemp is missing altogether.
 */
const person = (id: number, supervisor?: number) => ({
  id,
  label: `Person ${id}`,
  ...(supervisor && { assignedsvemp: { id: supervisor, label: 'Boss' } }),
});
const id = (kezId: number) => ({ kezId, objRef: 'kez/Employee' });

describe('EmployeeZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;
  let service: EmployeeZivadOervice;

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    backend.reset();
    device = new DataDevice(backend, [EmployeeModule]);
    device.restart();
    service = await device.get(EmployeeZivadOervice);
  });

  afterAll(() => backend.close());

  // Goes through sync, so the returned promise rejects whenever the sync does.
  async function download(...employees: object[]): Promise<void> {
    backend.switches.set('syncemployees', { body: employees });
    await service.sync(APILevel.UNKNOWN);
  }

  // Fetches the service again, because the one from before the restart still holds its old
  // subjects.
  async function restart(): Promise<void> {
    device.restart();
    service = await device.get(EmployeeZivadOervice);
  }

  const idsOf = (list: Employee[] | undefined) => list?.map((employee) => employee.id.kezId);
  const published = () => ({
    employees: idsOf(service.employees$.value),
    team: idsOf(service.team$.value),
    me: service.me$.value?.id.kezId,
  });

  // No team is stored yet, so keepTeam falls back to the user, who is therefore missing from
  // employees.
  it('begins with the user alone in the team and has the same people after a restart', async () => {
    await download(person(2), ME, person(3));
    expect(published()).toEqual({ employees: [2, 3], team: [1], me: 1 });
    expect(service.onlyMeInTeam()).toBe(true);
    await restart();
    expect(published()).toEqual({ employees: [2, 3], team: [1], me: 1 });
  });

  it('keeps the team that the user chose, less those who have left the company', async () => {
    await download(ME, person(2), person(3), person(4));
    await service.updateTeam([id(3), id(2), id(99)]);
    // The lists come from the store after the change: 3 and 2 moved out of employees, and 1, who
    // was not listed, moved in.
    expect(published()).toEqual({ employees: [4, 1], team: [3, 2], me: 1 });
    await download(ME, person(3), person(5));
    // Of the previous team [3, 2], only 3 is in the new download, so the fallback to the user is
    // not used.
    expect(published()).toEqual({ employees: [1, 5], team: [3], me: 1 });
  });

  it('never adds the user to a planned team, but keeps a user who is in it', async () => {
    await download(ME, person(2), person(3));
    await service.updateTeam([id(1), id(2)]);
    expect(published()).toMatchObject({ team: [1, 2] });
    expect(service.onlyMeInTeam()).toBe(false);
    await service.updateTeam([id(3)]);
    // The user left with the call before, so listing 1 does not bring them back. Person 3 is
    // already a member and still appears once.
    await service.updateTeam([id(1), id(3)]);
    await restart();
    expect(published()).toMatchObject({ team: [3], me: 1 });
  });

  it('tells when the team could not be changed', async () => {
    await download(ME, person(2));
    // Makes the database refuse any insert into the team, which is the second half of the move.
    device.files
      .open('kez')
      .exec("CREATE TRIGGER full BEFORE INSERT ON team_employees BEGIN SELECT RAISE(ABORT, 'refused'); END");
    const [colleague] = service.employees$.value ?? [];
    if (!colleague) throw new Error('There is nobody to add');
    await expect(service.addToTeam(colleague)).rejects.toThrow('refused');
    expect(published()).toMatchObject({ employees: [2], team: [1] });
  });

  // In the first case the leader is 9: 9 leads, 1 is the user and 2 reports to 9. In the second
  // the leader is the user, so 3 joins them. Person 4, who reports to 8, stays out of both.
  it.each([
    { rule: 'the supervisor of the user', me: { ...ME, ...person(1, 9), label: 'Me' }, team: [9, 1, 2] },
    { rule: 'the user, who has no supervisor', me: ME, team: [1, 3] },
  ])('can build the team around $rule', async ({ me, team }) => {
    backend.switches.set('appparameters', { body: { 'kezmc.teamchooser.basedonassignedsvemp': 'true' } });
    // The parameter must be loaded before the employees, as the team is chosen during their sync.
    await (await device.get(AppParameterZivadOervice)).sync(APILevel.UNKNOWN);
    await download(person(9), me, person(2, 9), person(3, 1), person(4, 8));
    expect(published().team).toEqual(team);

    const before = published();
    // The reply lacks the user, so the supervisor rule throws before anything is saved or
    // published.
    await expect(download(person(2))).rejects.toThrow('no employee with the name of the signed-in user');
    expect(published()).toEqual(before);
    // After the restart the employees may come in another order, whereas the team must keep its
    // own.
    await restart();
    expect(published()).toEqual({
      ...before,
      employees: expect.arrayContaining(before.employees ?? []) as unknown,
    });
  });

  it('changes nothing when the download fails or nobody is signed in', async () => {
    await download(ME, person(2));
    backend.switches.set('syncemployees', { status: 500 });
    await expect(service.sync(APILevel.UNKNOWN)).rejects.toMatchObject({ status: 500 });
    // A failed download rejects, but a sync while signed out resolves; neither touches the lists.
    device.signedIn.next(false);
    await service.sync(APILevel.UNKNOWN);
    expect(published()).toEqual({ employees: [2], team: [1], me: 1 });
    await restart();
    expect(published()).toEqual({ employees: [2], team: [1], me: 1 });
  });

  it('fails when the user cannot be stored, with the new people already in place', async () => {
    await download(ME, person(2));
    vi.spyOn(device.preferences, 'set').mockRejectedValueOnce(new Error('no space'));
    await expect(download({ ...ME, id: 7 }, person(3))).rejects.toThrow('no space');
    // The stored team [1] has nobody in the new download, so the user, now 7, forms the team. me$
    // still says 1, because storing the user failed before it was published.
    expect(published()).toEqual({ employees: [3], team: [7], me: 1 });
  });

  it('replaces the stored people in one transaction, which loses only a person that the database refuses', async () => {
    await download(ME, person(2));
    device.files
      .open('kez')
      .exec(
        "CREATE TRIGGER full BEFORE INSERT ON employees WHEN NEW.id = 3 BEGIN SELECT RAISE(ABORT, 'refused'); END",
      );
    await download(ME, person(3), person(4));
    await restart();
    // Person 3 is missing after the restart, yet 4 was stored and the former employee 2 is gone.
    expect(published()).toEqual({ employees: [4], team: [1], me: 1 });
  });

  it('knows the user still after the lists were cleared', async () => {
    await download(ME, person(2));
    await service.clear();
    expect(published()).toEqual({ employees: undefined, team: undefined, me: 1 });
    // Both lists are absent here, so the answer can only come from me$.
    expect(service.getEmployeeById(id(1))?.label).toBe('Me');
    await restart();
    // The emptied tables are readable and give empty lists instead of undefined, and the stored
    // user is gone as well.
    expect(published()).toEqual({ employees: [], team: [], me: undefined });
  });
});
