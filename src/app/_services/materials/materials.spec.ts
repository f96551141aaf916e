/*
 * Runs the article service with its real storage classes against a test backend. The tests follow
 * one pattern: set up a reply, sync, then compare the list in memory with what a restarted device
 * reads from its storage. The recorded requests show whether everything was asked for or only
 * changes. That choice is the core here, as an incomplete download must lead to a full one.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { provideTestTexts } from '../../../testing/texts';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { MaterialsZivadOervice } from './materials-zivad-oervice';
import { MaterialsModule } from './materials.module';

describe('MaterialsZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  // Gives a new service that knows only what was stored. An earlier service keeps its list, so
  // both can be compared.
  const restart = async () => {
    device.restart();
    const service = await device.get(MaterialsZivadOervice);
    await service.whenLoaded();
    return service;
  };
  // Sorted, because the order of the articles is not part of what is checked.
  const labels = ({ materials$ }: MaterialsZivadOervice) => materials$.value.map(({ label }) => label).sort();
  const sent = () => backend.requests.map(({ endpoint, body }) => [endpoint, body]);
  const id = (kezId: unknown) => ({ kezId: kezId as number, objRef: 'kez/Material' });

  beforeAll(async () => {
    // Small pages make the catalogue need a second request, so that paging is tested as well.
    backend = await startBackend({ pageSize: 5 });
  });

  beforeEach(() => {
    backend.reset();
    device = new DataDevice(backend, [MaterialsModule], [provideTestTexts()]);
  });

  afterAll(() => backend.close());

  it('downloads the whole catalogue once, then only what has changed', async () => {
    let service = await restart();
    const before = Date.now();
    await service.sync();
    const all = backend.company.articles.list;
    expect(labels(service)).toEqual(all.map(({ label }) => label).sort());
    // An empty body has no time in it and asks for the whole catalogue.
    expect(sent()[0]).toEqual(['v2/syncmaterial', {}]);
    expect(sent()[1]).toEqual(['syncnextpart', { nextid: expect.anything() as unknown }]);

    service = await restart();
    const [changed, deleted] = all;
    if (!changed || !deleted) throw new Error('The company has no articles');
    backend.company.articles.save({ ...changed, label: 'Renamed' });
    backend.company.articles.delete(deleted.id);
    // Drops the requests of the first download, so that only those of the second are compared.
    backend.requests.length = 0;
    await service.sync();
    expect(sent()).toEqual([['v2/syncmaterial', { lastSyncTstamp: expect.any(Number) as unknown }]]);
    // The time sent has to come from the first sync, not from before it.
    expect(Number(backend.requests[0]?.body['lastSyncTstamp'])).toBeGreaterThanOrEqual(before);
    // The first pass checks the list in memory, the second what was stored.
    for (const each of [service, await restart()]) {
      // `all` was read before the deletion, hence one less.
      expect(each.materials$.value).toHaveLength(all.length - 1);
      expect(each.getMaterialById(id(changed.id))?.label).toBe('Renamed');
      // The same id as a string finds nothing, because ids are compared without conversion.
      expect(each.getMaterialById(id(String(changed.id)))).toBeUndefined();
      expect(each.getMaterialById(id(deleted.id))).toBeUndefined();
    }
  });

  it('takes over texts and what is on the move, deletes before it saves, and forgets all when cleared', async () => {
    const service = await restart();
    const record = { id: 3, label: 'Cement', wtrelevant: false, articleimages: '12,15' };
    // Id 3 is both deleted and sent, so it survives only if deleting comes first. Id 9 is unknown
    // and must do no harm.
    backend.switches.set('*', {
      body: {
        materials: [record, { id: 4 }, { id: 1, label: 'Any', isplaceholdermaterial: 'true' }],
        deletedIds: [3, 9],
        materialsonthemove: [3],
        nlsobject: { de: { CEMENT: 'Zement' } },
      },
    });
    await service.sync();
    const again = await restart();
    // Called by hand, since this step puts the stored texts back in place.
    await again.initializeCompleted();
    expect(again.getMaterialById(id(3))).toMatchObject({ wtrelevant: false, articleImages: [12, 15] });
    // A record with nothing but an id gets its defaults, and they survive being stored.
    expect(again.getMaterialById(id(4))).toMatchObject({ wtrelevant: true, label: '' });
    expect(again.getUnknownMaterialPlaceholder()?.label).toBe('Any');
    expect(again.materialsOnTheMove$.value).toEqual([3]);
    const translate = TestBed.inject(TranslateService);
    expect(translate.instant('CEMENT')).toBe('Zement');

    backend.switches.set('*', { body: { materials: [] } });
    await again.sync();
    // The reply did not name the list, which therefore counts as empty.
    expect(again.materialsOnTheMove$.value).toEqual([]);
    await again.clear();
    expect(translate.instant('CEMENT')).not.toBe('Zement');
    backend.requests.length = 0;
    const cleared = await restart();
    await cleared.sync();
    // The empty body shows that the time was forgotten along with the articles.
    expect([cleared.materials$.value, sent()]).toEqual([[], [['v2/syncmaterial', {}]]]);
  });

  it.each([
    ['a page is missing', () => backend.switches.set('syncnextpart', { status: 503 })],
    ['the reply has no articles', () => backend.switches.set('v2/syncmaterial', { body: {} })],
    [
      'an article could not be stored',
      () => {
        const persistence = TestBed.inject(DbPersistenceService);
        // Each of the two mocks fails a single call; later calls reach the database again.
        vi.spyOn(persistence, 'executeBatch').mockRejectedValueOnce(new Error('full'));
        vi.spyOn(persistence, 'executeQuery').mockRejectedValueOnce(new Error('full'));
      },
    ],
  ])('asks for everything again when %s', async (_, breakIt) => {
    const service = await restart();
    breakIt();
    // Some of these cases reject and others only lose a record, so a rejection is allowed but not
    // required.
    await service.sync().catch(() => undefined);
    const stored = labels(service);
    backend.switches.reset();
    vi.restoreAllMocks();
    const again = await restart();
    // What was published after the failure has to equal what was stored, no more and no less.
    expect(labels(again)).toEqual(stored);
    backend.requests.length = 0;
    await again.sync();
    // No time was kept after the incomplete run, so the request is again one for everything.
    expect(sent()[0]).toEqual(['v2/syncmaterial', {}]);
    expect(again.materials$.value).toHaveLength(backend.company.articles.list.length);
  });

  it('keeps the catalogue until it is downloaded anew, then drops what the server no longer has', async () => {
    let service = await restart();
    const offer = (body: object) => backend.switches.set('v2/syncmaterial', { body });
    const article = (number: number) => ({ id: number, label: `A${number}` });
    offer({ materials: [1, 2, 3, 4, 5].map(article) });
    await service.sync();
    // Without this the next sync would send the time of the first one and merge changes instead of
    // replacing.
    await service.reset();
    // The made-up next page is refused with 400 after the first page was stored.
    offer({ materials: [article(6), { '#nextid': 'unknown' }] });
    await expect(service.sync()).rejects.toMatchObject({ status: 400 });
    // A6 of the broken-off download joins the five old articles, which are not dropped before a
    // download is complete.
    for (service of [service, await restart()])
      expect(labels(service)).toEqual(['A1', 'A2', 'A3', 'A4', 'A5', 'A6']);

    // The failed run left no time, so this one replaces everything. A1 and A3 go although
    // `deletedIds` does not name them, and A2 stays because it was sent.
    offer({ materials: [article(7), article(2)], deletedIds: [4, 5, 6] });
    await service.sync();
    for (service of [service, await restart()]) expect(labels(service)).toEqual(['A2', 'A7']);
  });

  it('asks nobody without a user', async () => {
    // Signing out comes before the restart, and the sync then has to end without a request.
    device.signedIn.next(false);
    await (await restart()).sync();
    expect(sent()).toEqual([]);
  });
});
