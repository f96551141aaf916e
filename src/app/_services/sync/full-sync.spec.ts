/*
 * Checks how the stored data of a device get through synchronisation, restarts, signing out,
 * broken records from the server and damaged storage. The tests sign in at a test backend and
 * synchronise once. They then compare what the services publish, or which ids are stored, before
 * and after the disturbance. Calling startApp again acts as a restart, since the device object and
 * its storage stay the same.
 */
import { importProvidersFrom } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { SignInDevice } from '../../../testing/sign-in-device';
import type { Databag } from '../../_model/kez-object';
import { dictsIn, isArray, isDict } from '../../_util/functions/values';
import { AREAS } from '../../app.config';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { BranchesService } from '../branches/branches.service';
import { EmployeeService } from '../employee/employee.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { InitializeService } from '../initialize/initialize.service';
import { MenuService } from '../menu/menu.service';
import { ResetterService } from '../reset/resetter.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';
import { SyncService } from './sync.service';

/**
 * Marks the broken records that carry an id, so that storedIds can leave them out.
 */
const BROKEN_ID = 999_999;
/**
 * Finds the tables by their databag column, so a new table of records is covered without a change
 * here.
 */
const TABLES_OF_RECORDS =
  "SELECT m.name FROM sqlite_master m, pragma_table_info(m.name) c WHERE c.name = 'databag'";

const mapValues = (record: Databag, change: (value: unknown) => unknown): Databag =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]));

describe('the data of a device', () => {
  let device: SignInDevice;
  let backend: Backend;

  async function startApp(): Promise<void> {
    device.start(importProvidersFrom(AREAS), { provide: ModalController, useValue: {} });
    // Returns only after the app has reported that it is initialised, as the services publish
    // stored data by then.
    const { appStatus$ } = device.get(InitializeService);
    await vi.waitFor(() => expect(appStatus$.value).toBe(InitializeStatus.INITIALIZED));
  }

  // A sample across the areas: a parameter, a menu and four amounts. The services are fetched anew
  // on each call, because a restart replaces them.
  const published = () => [
    device.get(AppParameterService).appParameters$.value?.['kezmc.mode.jobsource'],
    device.get(MenuService).currentMenu$.value?.mainMenu?.type,
    device.get(BranchesService).branches$.value.length,
    device.get(EmployeeService).employees$.value?.length,
    device.get(ServicejobsService).servicejobs$.value.length,
    device.get(TourService).tours$.value.length,
  ];

  /** By table or key, without those of the broken records. */
  function storedIds(): Record<string, unknown[]> {
    const database = device.databases.open('kez');
    const tables = database.prepare(TABLES_OF_RECORDS).all();
    const lists: [string, unknown][] = [
      ...tables.map(({ name }): [string, unknown] => [
        String(name),
        database.prepare(`SELECT id FROM ${String(name)} ORDER BY id`).all(),
      ]),
      ...[...device.preferences.entries].map(([key, text]): [string, unknown] => [key, JSON.parse(text)]),
    ];
    // Entries in the preferences may wrap their record in a databag, and then the id is taken from
    // there. Rows of the tables come with the id alone.
    const idOf = ({ id, databag }: Databag) => (isDict(databag) ? databag['id'] : id);
    // Records without an id and lists that end up empty are dropped, so a stored broken record
    // does not change the result.
    return Object.fromEntries(
      lists
        .map(
          ([name, list]) =>
            [
              name,
              dictsIn(list)
                .map(idOf)
                .filter((id) => id && id !== BROKEN_ID),
            ] as const,
        )
        .filter(([, ids]) => ids.length),
    );
  }

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    device = new SignInDevice();
  });

  afterEach(() => vi.restoreAllMocks());
  afterAll(() => backend.close());

  it('comes from the server, survives a restart and goes with the user', async () => {
    await startApp();
    await device.signIn(backend);
    await device.get(SyncService).sync(true);
    expect(device.alerts.alerts).toEqual([]);
    const downloaded = published();
    expect(downloaded.slice(0, 2)).toEqual([expect.any(String), 'homescreen']);
    // Two empty results would also be equal, so the comparison after the restart needs amounts
    // above zero.
    for (const amount of downloaded.slice(2)) expect(amount).toBeGreaterThan(0);

    await startApp();
    expect(published()).toEqual(downloaded);
    expect(device.get(SyncService).isAppOutOfSync$.value).toBe(false);

    await device.get(ResetterService).clear();
    // Clearing asks the user first, and nothing is expected to be gone before the confirmation.
    await device.alerts.tap('Bestätigen');
    await vi.waitFor(() => expect(published()).toEqual([undefined, undefined, 0, undefined, 0, 0]));
    await vi.waitFor(() => expect(device.get(AuthenticationService).authenticationState.value).toBe(false));
  });

  // From no record at all to one with the right members but wrong types. The last two are built
  // from a sound record, so every member name is familiar and just the values are off.
  it.each<[string, (sound: Databag) => unknown]>([
    ['none', () => null],
    ['empty', () => ({})],
    ['nothing but an id', () => ({ id: BROKEN_ID })],
    ['numbers', (sound) => ({ ...mapValues(sound, () => 5), id: BROKEN_ID })],
    ['records in place of texts', (sound) => ({ ...mapValues(sound, () => ({ a: 1 })), id: BROKEN_ID })],
  ])('lacks nothing else when one record of each list is %s', async (_, breakRecord) => {
    await startApp();
    await device.signIn(backend);
    await device.get(SyncService).sync(true);
    const sound = storedIds();
    // Guards the comparison below, which would prove little if hardly anything had been stored.
    expect(Object.keys(sound).length).toBeGreaterThan(25);

    // The broken record goes first, so a loop that stops at it would lose all the sound ones
    // behind it. Lists that are empty or hold no records stay as they are.
    const withBroken = (list: unknown) =>
      isArray(list) && isDict(list[0]) ? [breakRecord(list[0]), ...list] : list;
    // Taken before the spy is installed. Inside the mock, the global name would lead back to the
    // mock itself.
    const { fetch } = globalThis;
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
      const reply = await fetch(url, request);
      // Other replies, such as those for signing in, pass through untouched.
      if (!/\/(sync[^/]*|requireduseractions)$/.test(reply.url)) return reply;
      const body: unknown = await reply.json();
      // A reply is either one list or an object with several lists, and each of them gets a broken
      // record.
      return Response.json(isDict(body) ? mapValues(body, withBroken) : withBroken(body));
    });
    // Twice: one that the device took for its own would come anew each time.
    for (let run = 1; run <= 2; run++) {
      await device.get(SyncService).sync(true);
      // One message per run, however many lists had a broken record.
      expect(device.alerts.alerts).toHaveLength(run);
      expect(device.alerts.last.subHeader).toMatch(/^Einige Daten vom Server sind fehlerhaft/);
    }
    // Broken records do not make the synchronisation count as failed.
    expect(device.get(SyncService).isAppOutOfSync$.value).toBe(false);
    expect(storedIds()).toEqual(sound);
    const downloaded = published();
    // What was stored next to the broken records must also be readable at the next start.
    await startApp();
    expect(published()).toEqual(downloaded);
  });

  // Text that is no JSON, JSON that is no list or record, and a list without a record in it.
  it.each(['{"cut o', '5', '[null]'])(
    'does not keep the app from starting when it reads %s, and comes back with a synchronisation',
    async (damaged) => {
      await startApp();
      await device.signIn(backend);
      await device.get(SyncService).sync(true);
      const downloaded = published();

      const { entries } = device.preferences;
      // What belongs to the sign-in and the server is spared, because the app needs it to
      // synchronise again.
      for (const key of entries.keys())
        if (!/^(oauth_|server_conf|_identity_server)/.test(key)) entries.set(key, damaged);
      const database = device.databases.open('kez');
      // Damages the records in all tables but leaves the rows and their ids in place.
      for (const { name } of database.prepare(TABLES_OF_RECORDS).all())
        database.exec(`UPDATE ${String(name)} SET databag = '${damaged}'`);

      await startApp();
      expect(device.alerts.last.subHeader).toMatch(/^Ein Teil der gespeicherten Daten/);
      // The stored menu is damaged too, yet the settings must still offer a way to synchronise.
      const settings = device.get(MenuService).currentMenu$.value?.settingsMenu?.items;
      expect(settings?.map(({ action }) => action?.target)).toContain('sync');
      // Choosing the synchronisation in the message is enough to bring everything back as it was.
      await device.alerts.tap('Synchronisieren');
      await vi.waitFor(() => expect(device.get(SyncService).isAppOutOfSync$.value).toBe(false));
      expect(published()).toEqual(downloaded);
    },
  );
});
