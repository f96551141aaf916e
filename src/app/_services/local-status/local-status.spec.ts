/*
 * Checks how overlays, which hold what the device knows better than the server about jobs and
 * cargo items, are stored, changed inside database transactions and read back. Each call of open
 * builds new services over the same preferences and the same database files, so a second call
 * stands for the next start of the app. Expectations look at the raw preferences, at objects built
 * through a freshly loaded overlay, or at the calls of the spied set. That spy is shared by the
 * whole suite, so a test that changes its behaviour has to put it back.
 */
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { SilentLogger } from '../../../testing/silent-logger';
import { CargoItem, CARGOITEM_LOCALSTATUS_ATTRIBUTES } from '../../_model/cargo-item';
import { Servicejob, SERVICEJOB_LOCALSTATUS_ATTRIBUTES } from '../../_model/servicejob';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { CommittedKeyValueDbTableDefinition } from '../persistence/committed-key-value-db-table-definition';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { LOCALSTATUS_CARGOITEM, LOCALSTATUS_SERVICEJOB, LocalStatusService } from './local-status.service';

describe('what the device knows better of jobs', () => {
  const preferences = new MemoryPreferencesStore();
  // Reassignable because mockRestore detaches the spy for good, and a test that used it must
  // install a new one for those that follow.
  let write = vi.spyOn(preferences, 'set');
  let files: DatabaseFiles;
  let persistence: DbPersistenceService;

  // Also replaces the shared persistence, so transactions begun after a second call run on the
  // newest services and no longer on the first ones.
  const open = () => {
    const logger = new SilentLogger();
    const table = new CommittedKeyValueDbTableDefinition();
    persistence = new DbPersistenceService(
      { ready: () => Promise.resolve() },
      new MemorySQLiteService(files),
      [table],
      new LoggingDbTableDefinition(),
    );
    const keyValues = new CommittedKeyValuesService(
      logger,
      persistence,
      new KeyValuePersistenceService(preferences),
      table,
    );
    const service = new LocalStatusService(logger, keyValues);
    return {
      keyValues,
      service,
      overlays: service.open<Servicejob>(LOCALSTATUS_SERVICEJOB, SERVICEJOB_LOCALSTATUS_ATTRIBUTES),
    };
  };

  beforeEach(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    // New files give each test an empty database, while the preferences object outlives the tests
    // and has to be emptied. Clearing the spy forgets its calls but would keep a changed
    // implementation.
    files = new DatabaseFiles();
    await preferences.clear();
    write.mockClear();
  });

  it('is written once for all jobs, and only when it is new', async () => {
    const { overlays } = open();
    const jobs = Array.from({ length: 50 }, (_, id) => Servicejob.fromDto({ id: id + 1, status: 20 }));
    // This job has a secondaryid but no id, so it adds no entry: 51 objects go in and 50 keys come
    // out.
    const ofDevice = Servicejob.fromDto({ secondaryid: 1, status: 10 });
    await overlays.remember([...jobs, ofDevice]);
    await overlays.remember(jobs);
    expect(write).toHaveBeenCalledTimes(1);
    const stored = JSON.parse((await preferences.get(LOCALSTATUS_SERVICEJOB)) ?? '') as object;
    expect(Object.keys(stored)).toHaveLength(50);
    // The amounts were not in the data given to fromDto, yet they are stored as 0 beside the
    // status.
    expect(stored).toMatchObject({ 1: { status: 20, paidAmtCard: 0, paidAmtCash: 0 } });
  });

  it('is read within the transaction of a download when the start could not read it', async () => {
    await open().overlays.remember([Servicejob.fromDto({ id: 1, status: 30 })]);
    // These overlays have loaded nothing so far; load gets the running transaction, and the stored
    // 30 must then win over the 20 of the download.
    const { overlays } = open();
    await persistence.transaction((transaction) => overlays.load(transaction));
    expect(overlays.around(Servicejob).fromDto({ id: 1, status: 20 }).getValueFromDatabag('status')).toBe(30);
  });

  it('changes together with the database, also when the app ends at once', async () => {
    const { overlays } = open();
    await overlays.remember([
      Servicejob.fromDto({ id: 1, status: 20 }),
      Servicejob.fromDto({ id: 2, status: 20 }),
    ]);
    // The error for 40 comes after rememberChange, so the transaction is rejected with the change
    // already made in it, and 40 must leave no trace.
    const change = (status: number) =>
      persistence.transaction(async (transaction) => {
        await overlays.rememberChange([Servicejob.fromDto({ id: 1, status })], transaction);
        if (status === 40) throw new Error('Disk full');
      });
    await expect(change(40)).rejects.toThrow('Disk full');
    // A write that never settles stands for an app that ends before its preferences are stored.
    // The change to 30 must resolve without it and still be found by the next start.
    write.mockImplementation(() => new Promise(() => undefined));
    await change(30);

    write.mockRestore();
    const { overlays: later } = open();
    await later.load();
    const statusOf = (id: number) => later.around(Servicejob).fromDto({ id, status: 10 }).status;
    // Job 1 has the committed 30, job 2 the 20 remembered at first, and job 3, of which nothing is
    // stored, keeps the 10 it was built with.
    expect([1, 2, 3].map(statusOf)).toEqual([30, 20, 10]);
    write = vi.spyOn(preferences, 'set');
  });

  it('is not written whole for each change, but once more after the next start', async () => {
    const { overlays, keyValues } = open();
    const jobs = Array.from({ length: 50 }, (_, id) => Servicejob.fromDto({ id: id + 1, status: 20 }));
    await overlays.remember(jobs);
    // Leaves out the one full write of the 50 jobs, so that the calls below come from the changes
    // alone. Job 1 changes twice, and its 31 must replace the 30.
    write.mockClear();
    for (const [id, status] of [
      [1, 30],
      [1, 31],
      [2, 40],
    ] as const)
      await persistence.transaction((transaction) =>
        overlays.rememberChange([Servicejob.fromDto({ id, status })], transaction),
      );
    // Others store theirs meanwhile.
    await keyValues.store('state', 1);
    const changed = { 1: { status: 31 }, 2: { status: 40 }, 3: { status: 20 } };
    // The changes are visible through load although the preferences have had no write under this
    // key since; the only recorded write is that of the other key.
    expect(await keyValues.load(LOCALSTATUS_SERVICEJOB)).toMatchObject(changed);
    expect(write.mock.calls.map(([key]) => key)).toEqual(['state']);

    // Loading in a new start folds the committed changes into the stored whole with a single
    // write, after which the raw preferences show them too.
    await open().overlays.load();
    expect(write.mock.calls.map(([key]) => key)).toEqual(['state', LOCALSTATUS_SERVICEJOB]);
    expect(JSON.parse((await preferences.get(LOCALSTATUS_SERVICEJOB)) ?? '')).toMatchObject(changed);
  });

  it('is not stored of objects of which it says nothing', async () => {
    const { service } = open();
    const overlays = service.open<CargoItem>(LOCALSTATUS_CARGOITEM, CARGOITEM_LOCALSTATUS_ATTRIBUTES);
    const stored = async () => JSON.parse((await preferences.get(LOCALSTATUS_CARGOITEM)) ?? '') as unknown;
    // Gives item 1 an amtreturn of 0 and item 2 one of 3; only the second has something worth
    // storing.
    const items = [0, 3].map((amtreturn, id) => CargoItem.fromDto({ id: id + 1, amtreturn }));
    await overlays.remember(items);
    expect(await stored()).toEqual({ 2: { amtreturn: 3 } });
    write.mockClear();
    await persistence.transaction((transaction) => overlays.rememberChange(items, transaction));
    await overlays.remember(items);
    expect(write).not.toHaveBeenCalled();
    // Once an entry exists, 0 is news: it overwrites the 3, and the entry is not dropped.
    await overlays.remember([CargoItem.fromDto({ id: 2, amtreturn: 0 })]);
    expect(await stored()).toEqual({ 2: { amtreturn: 0 } });
  });

  it('ends as the last of several changes of one transaction left it', async () => {
    const { overlays } = open();
    await overlays.remember([Servicejob.fromDto({ id: 1, status: 20 })]);
    await persistence.transaction(async (transaction) => {
      // The second change returns to the value from before the transaction. It must still be
      // recorded, or the 30 of the first would remain.
      for (const status of [30, 20])
        await overlays.rememberChange([Servicejob.fromDto({ id: 1, status })], transaction);
    });
    const { overlays: later } = open();
    await later.load();
    for (const { around } of [overlays, later].map((each) => ({ around: () => each.around(Servicejob) })))
      expect(around().fromDto({ id: 1, status: 10 }).status).toBe(20);
  });

  it('is there although the storage is too full to move what was committed to its place', async () => {
    const { overlays } = open();
    await overlays.remember([Servicejob.fromDto({ id: 1, status: 20 })]);
    // From here each write fails, that of the later start included, so the 30 can only come from
    // what the transaction committed.
    write.mockRejectedValue(new Error('full'));
    await persistence.transaction((transaction) =>
      overlays.rememberChange([Servicejob.fromDto({ id: 1, status: 30 })], transaction),
    );
    const { overlays: later } = open();
    await later.load();
    expect(later.around(Servicejob).fromDto({ id: 1, status: 10 }).status).toBe(30);
    // Without this the rejecting implementation would reach the next test, because beforeEach only
    // clears the calls.
    write.mockRestore();
    write = vi.spyOn(preferences, 'set');
  });

  it('goes with the next write when one fails', async () => {
    const { overlays } = open();
    const job = Servicejob.fromDto({ id: 1, status: 30 });
    // Only the first write fails, and remember resolves all the same. The second call brings an
    // unchanged job and must nevertheless write, since the first never reached the preferences.
    write.mockRejectedValueOnce(new Error('full'));
    await overlays.remember([job]);
    await overlays.remember([job]);
    const { overlays: later, service } = open();
    await later.load();
    const fromServer = () => later.around(Servicejob).fromDto({ id: 1, status: 20 }).status;
    expect(fromServer()).toBe(30);
    // After the reset the value from the server counts again, and no key is left behind in the
    // preferences.
    await service.reset();
    await later.load();
    expect(fromServer()).toBe(20);
    expect(await preferences.keys()).toEqual([]);
  });
});
