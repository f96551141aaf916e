/*
 * Runs the preferences on the real key-value service over a store in memory, so the tests can
 * check both the raw text that is stored and the values that are read back. The clock is mocked
 * where recording times matter. Each test gets a fresh store, logger and service.
 */
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { PreferencesZivadOervice } from './preferences-zivad-oervice';

const job = (kezId: number) => ({ kezId, objRef: 'kez/ServiceJob' });
const section = (secondaryId: number) => ({ secondaryId, objRef: 'kez/JobSection' });

describe('PreferencesZivadOervice', () => {
  let store: MemoryPreferencesStore;
  let logger: SilentLogger;
  let preferences: PreferencesZivadOervice;

  beforeEach(() => {
    vi.spyOn(console, 'log').mockReturnValue();
    store = new MemoryPreferencesStore();
    logger = new SilentLogger();
    preferences = new PreferencesZivadOervice(logger, new KeyValuePersistenceService(store));
  });
  afterEach(() => vi.restoreAllMocks());

  it('stores each value in the form that devices already hold', async () => {
    vi.spyOn(Date, 'now').mockReturnValue(100);
    await preferences.addServicejobToFavourites(job(12));
    // The repeated job must leave the list as it is: '12,7' is expected below, not '12,12,7'.
    await preferences.addServicejobToFavourites(job(12));
    await preferences.addServicejobToFavourites(job(7));
    await preferences.setLastKnownJobSectionForServiceJob(job(12), section(5));
    await preferences.storeSignatureWithKey('boss', { image: '#file:signatures/1.png', timestamp: 1 });
    await preferences.addFilesToDelete(['datafiles/a']);
    await preferences.addDelayedFilesToDelete(['datafiles/b']);
    await preferences.markFileAsRead('plan.pdf');
    await preferences.setIsSyncing(true);

    // The store's text is parsed once only. What is still a string afterwards, such as the two
    // maps, was encoded twice, while `filestodelete` comes out as a plain array.
    const stored = [...store.entries].map(([key, text]): [string, unknown] => [key, JSON.parse(text)]);
    expect(Object.fromEntries(stored)).toEqual({
      favouriteServicejobs: '12,7',
      lastKnownJobSectionsMap: '{"12;_;kez/ServiceJob":"_;5;kez/JobSection"}',
      signaturesMap: '{"boss":{"image":"#file:signatures/1.png","timestamp":1}}',
      filestodelete: ['datafiles/a'],
      delayedfilestodelete: '[[100,["datafiles/b"]]]',
      readextfiles: '["plan.pdf"]',
      isSyncing: true,
    });
    // `toEqual` ignores undefined properties, so the read id may carry an undefined `kezId` that
    // `section(5)` lacks.
    expect(await preferences.getLastKnownJobSectionForServiceJob(job(12))).toEqual(section(5));
    expect(await preferences.isAFavouriteServicejob(job(7))).toBe(true);

    await preferences.clear();
    expect([...store.entries.keys()]).toEqual(['filestodelete', 'delayedfilestodelete']);
  });

  it('loses no change when several come at once', async () => {
    const files = Array.from({ length: 20 }, (_, index) => `datafiles/${index}`);
    // The twenty calls start without waiting for one another. Without the lock they would read the
    // same old list and overwrite each other's result; the lock also serves them in call order,
    // hence the exact comparison.
    await Promise.all(files.map((file) => preferences.addFilesToDelete([file])));
    expect(await preferences.getFilesToDelete()).toEqual(files);
  });

  it('hands over delayed files once they are due, unless they were recorded again', async () => {
    const now = vi.spyOn(Date, 'now');
    now.mockReturnValue(100);
    await preferences.addDelayedFilesToDelete(['a', 'b']);
    now.mockReturnValue(200);
    await preferences.addDelayedFilesToDelete(['b', 'c']);
    // At 200 the entry of 100 is due and the one of 200 is not, as the limit is exclusive. 'b' is
    // in both, so it stays with the later entry and only 'a' comes out.
    expect(await preferences.getDelayedFilesToDelete(200)).toEqual(['a']);
    expect(await preferences.getDelayedFilesToDelete(200)).toEqual([]);
    expect(await preferences.getDelayedFilesToDelete(201)).toEqual(['b', 'c']);
  });

  it('remembers only the latest sections and documents', async () => {
    // The lists start exactly at the limit of 1000. Setting job 0 moves it to the end, removing
    // job 2 leaves 999, job 2000 fills the gap and job 2001 pushes out the oldest, job 1. Job 3
    // stays.
    const ids = Array.from({ length: 1000 }, (_, index) => index);
    const key = (id: number) => `${id};_;kez/ServiceJob`;
    const sections = Object.fromEntries(ids.map((id) => [key(id), '_;5;kez/JobSection']));
    await preferences.storeValue('lastKnownJobSectionsMap', JSON.stringify(sections));
    await preferences.storeValue('readextfiles', JSON.stringify(ids.map((id) => `${id}.pdf`)));
    await preferences.setLastKnownJobSectionForServiceJob(job(0), section(6));
    await preferences.setLastKnownJobSectionForServiceJob(job(2), undefined);
    await preferences.setLastKnownJobSectionForServiceJob(job(2000), section(7));
    await preferences.setLastKnownJobSectionForServiceJob(job(2001), section(7));
    const sectionOf = async (id: number) =>
      (await preferences.getLastKnownJobSectionForServiceJob(job(id)))?.secondaryId;
    expect(await Promise.all([0, 1, 2, 3, 2000].map(sectionOf))).toEqual([6, undefined, undefined, 5, 7]);

    // '0.pdf' is known and only moves to the end; 'new.pdf' then makes 1001 entries, so '1.pdf',
    // now the oldest, drops out.
    for (const file of ['0.pdf', 'new.pdf']) await preferences.markFileAsRead(file);
    const files = await preferences.getReadFiles();
    expect([files.size, files.has('0.pdf'), files.has('1.pdf'), files.has('new.pdf')]).toEqual([
      ...[1000, true, false, true],
    ]);
  });

  it('takes an id that has not three parts for none', async () => {
    await preferences.storeValue('lastKnownJobSectionsMap', '{"12;_;kez/ServiceJob":"5;kez/JobSection"}');
    expect(await preferences.getLastKnownJobSectionForServiceJob(job(12))).toBeUndefined();
    expect(logger.lines.filter(({ level }) => level === 'error')).toHaveLength(1);
  });
});
