/*
 * Drives the service for attached files through whole synchronisations against a local back end,
 * with the browser's file system on a simulated IndexedDB. Each test hands a list of file records
 * to `sync`, then waits with `becomes`, because the downloads go on after the synchronisation has
 * ended. The switches of the back end make requests fail, hang or come late, and `start` plays a
 * restart of the app. Stored lists and copies outlive such a restart, which is what several tests
 * rely on.
 */
import { TestBed } from '@angular/core/testing';
import { Directory, Filesystem } from '@capacitor/filesystem';
import 'fake-indexeddb/auto';
import { Blob as NodeBlob } from 'node:buffer';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { authorizationFor } from '../../../testing/backend-access';
import { DayDevice } from '../../../testing/day-device';
import type { ExtFile } from '../../_model/ext-file';
import type { RemoteAction } from '../../_model/remote-action';
import { DownloadArea } from '../../_platform/download-area/download-area';
import { ShareSheet } from '../../_platform/share-sheet/share-sheet';
import { SHARE_CANCELED } from '../../_platform/share-sheet/share-canceled';
import { CommunicationService } from '../communication/communication.service';
import { FileManagerService } from '../file-manager/file-manager.service';
import { type DownloadFollower, ExtFileDownloader } from './ext-file-downloader';
import { ExtFileError } from './ext-file-error';
import { ExtFilesDaoService } from './ext-files-dao.service';
import { ExtFilesZivadOervice } from './ext-files-zivad-oervice';

/** Files of these numbers can be downloaded from the development back end. */
const [PLAN, MANUAL, RECORD] = [7001, 7002, 7003];

/**
 * A record as the server lists it. The defaults settle the local name of the copy: number 7001
 * gives `ServiceJob-500-v1-7001.pdf`, made of the last part of `objref`, the owner, the version
 * and the number.
 */
const file = (id: number, more: object = {}) => ({
  id,
  dispname: `File ${id}`,
  fileextension: 'pdf',
  synctype: 'ONDEMAND',
  objref: 'kez/ServiceJob',
  ownerid: 500,
  version: 1,
  ...more,
});
/**
 * Spread over a record, it makes the file one that is downloaded without a tap.
 */
const ALWAYS = { synctype: 'ALWAYS' };

describe('the attached files', () => {
  let backend: Backend;
  let device: DayDevice;
  // How the share sheet ends. The provider calls it through an arrow function, so a test can
  // assign it after the service was built.
  let shared: () => Promise<undefined>;

  // Ends the running app and gives the service of the next one. A service from before the call
  // belongs to the ended app, so tests assign the result anew.
  async function start(): Promise<ExtFilesZivadOervice> {
    device.restart();
    return device.get(ExtFilesZivadOervice);
  }

  // The files handed in are the whole list: one that is left out counts as withdrawn. An extra
  // object with `#nextid` announces a further part, which makes the service ask for
  // `syncnextpart`.
  async function sync(service: ExtFilesZivadOervice, ...files: object[]): Promise<void> {
    backend.switches.set('syncextfiles', { body: files });
    await service.presync();
    await service.sync();
  }

  // Looks the file up at each call, because a changed state comes as a new object and an older one
  // would show the old state.
  const get = ({ extFiles$ }: ExtFilesZivadOervice, id: number): ExtFile => {
    const found = extFiles$.value.find((listed) => listed.id.kezId === id);
    if (!found) throw new Error(`There is no file ${id}`);
    return found;
  };
  // The states by file number, such as `{ 7001: 'Downloaded' }`; a file that is not settled yet
  // has `undefined`.
  const states = ({ extFiles$ }: ExtFilesZivadOervice) =>
    Object.fromEntries<string | undefined>(
      extFiles$.value.map(({ id, downloadStatus }) => [Number(id.kezId), downloadStatus]),
    );
  // Compares the states of the whole list, so a further file that has a state fails it, too.
  const becomes = (service: ExtFilesZivadOervice, expected: Record<number, string | undefined>) =>
    vi.waitFor(() => expect(states(service)).toEqual(expected));
  const hasCopy = (name: string) => TestBed.inject(FileManagerService).extFileExists(name);
  // Counts requests, not copies, so a test can tell a copy that was kept from one that was loaded
  // again.
  const downloads = () => backend.requests.filter(({ endpoint }) => endpoint.startsWith('downloadextfile/'));

  // One back end serves all tests, so its switches must be reset before each of them.
  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(async () => {
    backend.reset();
    // The store cannot copy the blobs of the simulated page.
    vi.stubGlobal('Blob', NodeBlob);
    // Sends each action to the local back end with a valid authorization; an action without data
    // gets an empty object as its body.
    const communication: Partial<CommunicationService> = {
      getServerRequest: async ({ endpoint, data = {}, httpMethod }: RemoteAction) => ({
        url: `${backend.url}/kezapi/rest/kezapp/${endpoint}`,
        headers: { Authorization: authorizationFor(backend), 'Content-Type': 'application/json' },
        body: data,
        httpMethod,
        filesToDelete: [],
      }),
    };
    // The download area has no prefix and lies in the cache directory, which is where `writeCopy`
    // puts its files.
    device = new DayDevice(backend, [
      { provide: CommunicationService, useValue: communication },
      { provide: DownloadArea, useValue: new DownloadArea(Directory.Cache, '', true) },
      { provide: ShareSheet, useValue: { share: () => shared() } satisfies ShareSheet },
    ]);
    await start();
    // The tests use the same file names, so a copy left by an earlier one would count as
    // downloaded here.
    await TestBed.inject(FileManagerService).deleteAllExtFiles();
  });

  afterEach(() => vi.unstubAllGlobals());
  afterAll(() => backend.close());

  it('are downloaded when the device must have them, and else when the user asks', async () => {
    let service = await start();
    await sync(service, file(PLAN, ALWAYS), file(MANUAL), file(RECORD, { synctype: 'NEVER' }));
    await becomes(service, { [PLAN]: 'Downloaded', [MANUAL]: 'NotDownloaded', [RECORD]: 'NotDownloaded' });
    await service.downloadExtFileManual(get(service, MANUAL));
    // A file of the type `NEVER` is not requested even when the user asks. It becomes
    // `NotAvailable`, and the count below stays at 2.
    await service.downloadExtFileManual(get(service, RECORD));
    await becomes(service, { [PLAN]: 'Downloaded', [MANUAL]: 'Downloaded', [RECORD]: 'NotAvailable' });
    expect(downloads()).toHaveLength(2);
    expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(true);

    service = await start();
    await service.initializeCompleted();
    // The new name comes with the same version, so the stored copy still fits: the label changes
    // and the number of requests stays at 2.
    await sync(service, file(PLAN, { ...ALWAYS, dispname: 'Renamed' }), file(MANUAL));
    expect(get(service, PLAN).label).toBe('Renamed');
    await becomes(service, { [PLAN]: 'Downloaded', [MANUAL]: 'Downloaded' });
    expect(downloads()).toHaveLength(2);
  });

  it('lose the copy of an old version, and everything when the server withdraws them', async () => {
    const service = await start();
    await sync(service, file(PLAN, ALWAYS), file(MANUAL, ALWAYS));
    await becomes(service, { [PLAN]: 'Downloaded', [MANUAL]: 'Downloaded' });
    // This list raises 7001 to version 2 and leaves 7002 out. The version is part of the local
    // name, so the old copy of 7001 is a file of its own that has to be deleted besides the
    // withdrawn one.
    await sync(service, file(PLAN, { ...ALWAYS, version: 2 }));
    await becomes(service, { [PLAN]: 'Downloaded' });
    expect(await hasCopy('ServiceJob-500-v2-7001.pdf')).toBe(true);
    expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(false);
    expect(await hasCopy('ServiceJob-500-v1-7002.pdf')).toBe(false);
  });

  it('are complete after the next synchronisation, wherever the app ended in one', async () => {
    // Cuts the synchronisation off a little later in each round, after 1, 4, 7 and so on steps,
    // until one round lets it end.
    for (let steps = 1, isDone = false; !isDone; steps += 3) {
      let service = await start();
      await sync(service, file(PLAN, ALWAYS));
      await becomes(service, { [PLAN]: 'Downloaded' });
      // Each round begins with version 1, so the new version must be another one: 2 in the first
      // round, 5 in the second, 8 in the third.
      const newVersion = file(PLAN, { ...ALWAYS, version: steps + 1 });
      isDone = await device.runFor(steps, () => sync(service, newVersion));

      service = await start();
      await service.initializeCompleted();
      // The same list once more has to finish whatever the cut left half done: the new copy is
      // there and that of version 1 is gone.
      await sync(service, newVersion);
      await becomes(service, { [PLAN]: 'Downloaded' });
      expect(await hasCopy(get(service, PLAN).localFileName)).toBe(true);
      expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(false);
    }
  });

  it('keep their list when the download of it fails', async () => {
    const service = await start();
    await sync(service, file(PLAN, ALWAYS));
    await becomes(service, { [PLAN]: 'Downloaded' });
    backend.switches.set('syncnextpart', { status: 503 });
    // The first part arrives and the second fails. That the first part does not name 7001 must not
    // count as a withdrawal, since only a complete list can tell that.
    await expect(sync(service, file(MANUAL), { '#nextid': 5 })).rejects.toMatchObject({ status: 503 });
    expect(states(service)).toEqual({ [PLAN]: 'Downloaded' });
    expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(true);
  });

  // The last value is the number of download requests: a refused file costs one, while a name with
  // `..` fails before anything is sent.
  it.each([
    ['that the server refuses', {}, 1],
    ['whose name leads out of the folder', { fileextension: 'pdf/../../secret' }, 0],
  ])('report the failed download of a file %s', async (_, more, requests) => {
    const service = await start();
    // Meets the download only: the switch that `sync` sets for the list goes before this general
    // one.
    backend.switches.set('*', { status: 404 });
    await sync(service, file(PLAN, { ...ALWAYS, ...more }));
    await becomes(service, { [PLAN]: 'FailedDownload' });
    expect(downloads()).toHaveLength(requests);
    expect(await service.checkDownloadedAndUpdate(get(service, PLAN))).toBe(false);
  });

  it('settle at the start what the end of the app cut off', async () => {
    let service = await start();
    await sync(service, file(PLAN), file(MANUAL));
    await becomes(service, { [PLAN]: 'NotDownloaded', [MANUAL]: 'NotDownloaded' });
    // The downloads get no answer, so both files stay in the state `Downloading` until the app
    // ends.
    backend.switches.set('*', { hang: 'request' });
    for (const id of [PLAN, MANUAL]) await service.downloadExtFileManual(get(service, id));
    expect(states(service)).toEqual({ [PLAN]: 'Downloading', [MANUAL]: 'Downloading' });
    // One that leaves later is answered in the next test.
    await vi.waitFor(() => expect(backend.hanging).toBe(2));
    // Plays a download that was written completely just before the app ended, while its stored
    // state still says `Downloading`.
    await writeCopy('ServiceJob-500-v1-7001.pdf');

    service = await start();
    await service.initializeCompleted();
    // The copy on the device decides: 7001 has one, 7002 has none. The requests still hang, so
    // neither state can come from a new download.
    await becomes(service, { [PLAN]: 'Downloaded', [MANUAL]: 'FailedDownload' });
  });

  // What happens to the download of version 1 in the moment when version 2 is stored but the
  // synchronisation has not ended. `old` is the follower that the service gave the downloader for
  // version 1.
  it.each([
    ['goes on', async (_, old) => old?.onProgress?.()],
    ['ends', async (_, old) => old?.onEnd(true)],
    ['is only begun', (service) => service.downloadExtFileManual(get(service, PLAN))],
  ] satisfies [string, (service: ExtFilesZivadOervice, old?: DownloadFollower) => Promise<void>][])(
    'come in their new version though the download of the old one %s while that is announced',
    async (_, meanwhile) => {
      const service = await start();
      // Keeps the arguments of each queued download; the fourth one is the follower that the test
      // calls later.
      const queue = vi.spyOn(TestBed.inject(ExtFileDownloader), 'queue');
      backend.switches.set('*', { hang: 'request' });
      await sync(service, file(PLAN, ALWAYS));
      await becomes(service, { [PLAN]: 'Downloading' });
      // From here on requests are answered again, so version 2 can be loaded although the request
      // for version 1 still hangs.
      backend.switches.reset();

      const dao = TestBed.inject(ExtFilesDaoService);
      // Bound before the spy replaces the method, so the mock can still store the page.
      const save = dao.save.bind(dao);
      vi.spyOn(dao, 'save').mockImplementationOnce(async (page) => {
        await save(page);
        await meanwhile(service, queue.mock.calls[0]?.[3]);
        // Leaves time for whatever the call above has set off before the synchronisation goes on.
        await new Promise((resolve) => setTimeout(resolve, 100));
      });
      await sync(service, file(PLAN, { ...ALWAYS, version: 2 }));
      await becomes(service, { [PLAN]: 'Downloaded' });
      expect(await hasCopy('ServiceJob-500-v2-7001.pdf')).toBe(true);
    },
  );

  it('wait for the next tap when a synchronisation that broke off has brought a new version', async () => {
    const service = await start();
    await sync(service, file(PLAN));
    await becomes(service, { [PLAN]: 'NotDownloaded' });
    const newVersion = file(PLAN, { version: 2 });
    backend.switches.set('syncnextpart', { status: 503 });
    await expect(sync(service, newVersion, { '#nextid': 5 })).rejects.toMatchObject({ status: 503 });
    // This tap loads nothing: it leaves the file in version 2 without a state, and the second tap
    // downloads that version.
    await service.downloadExtFileManual(get(service, PLAN));
    expect(get(service, PLAN)).toMatchObject({ version: 2, downloadStatus: undefined });
    await service.downloadExtFileManual(get(service, PLAN));
    await becomes(service, { [PLAN]: 'Downloaded' });
  });

  it('show no download of an old version for which the user asked before the synchronisation broke off', async () => {
    const service = await start();
    await sync(service, file(PLAN));
    await becomes(service, { [PLAN]: 'NotDownloaded' });
    const dao = TestBed.inject(ExtFilesDaoService);
    const save = dao.save.bind(dao);
    // The tap falls between the storing of the first part and the failure of the second. It was
    // meant for version 1, so no `Downloading` may remain on a file that is now stored in version
    // 2.
    vi.spyOn(dao, 'save').mockImplementationOnce(async (page) => {
      await save(page);
      await service.downloadExtFileManual(get(service, PLAN));
    });
    backend.switches.set('syncnextpart', { status: 503 });
    const newVersion = file(PLAN, { version: 2 });
    await expect(sync(service, newVersion, { '#nextid': 5 })).rejects.toMatchObject({ status: 503 });
    expect(states(service)).toEqual({ [PLAN]: undefined });
  });

  it('can still be downloaded when the device could not store their new version', async () => {
    const service = await start();
    await sync(service, file(PLAN));
    await becomes(service, { [PLAN]: 'NotDownloaded' });
    // Fails before anything is stored, and only once, so the device still has the record of
    // version 1 to download by.
    vi.spyOn(TestBed.inject(ExtFilesDaoService), 'save').mockRejectedValueOnce(new Error('Disk full'));
    await expect(sync(service, file(PLAN, { version: 2 }))).rejects.toThrow('Disk full');
    await service.downloadExtFileManual(get(service, PLAN));
    await becomes(service, { [PLAN]: 'Downloaded' });
  });

  it('leave nothing of a download that ends after the server has withdrawn the file', async () => {
    const service = await start();
    await sync(service, file(PLAN));
    await becomes(service, { [PLAN]: 'NotDownloaded' });
    // Keeps the download under way for a second, so that the list without the file arrives before
    // it ends.
    backend.switches.set('*', { delay: 1000 });
    await service.downloadExtFileManual(get(service, PLAN));
    // Set up only after the tap, so that deletions before this point are not counted.
    const deletions = vi.spyOn(TestBed.inject(FileManagerService), 'deleteExtFile');
    await sync(service);
    // By the synchronisation, and when the download ends.
    await vi.waitFor(() => expect(deletions).toHaveBeenCalledTimes(2));
    // The spy counts a call when it begins; the file is gone only when the promise of that call
    // has ended.
    await deletions.mock.results[1]?.value;
    expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(false);
    expect(states(service)).toEqual({});
  });

  it('follow the copies that come and go', async () => {
    const service = await start();
    await sync(service, file(PLAN), file(MANUAL, { synctype: 'NEVER' }));
    await becomes(service, { [PLAN]: 'NotDownloaded', [MANUAL]: 'NotDownloaded' });
    for (const id of [PLAN, MANUAL]) {
      // Puts the copy there without telling the service, so only the check can find it and correct
      // the state.
      await writeCopy(get(service, id).localFileName);
      expect(await service.checkDownloadedAndUpdate(get(service, id))).toBe(true);
    }
    expect(states(service)).toEqual({ [PLAN]: 'Downloaded', [MANUAL]: 'Downloaded' });
    await TestBed.inject(FileManagerService).deleteAllExtFiles();
    for (const id of [PLAN, MANUAL])
      expect(await service.checkDownloadedAndUpdate(get(service, id))).toBe(false);
    // Without a copy each file falls back to the state of its type: one on demand can be loaded
    // again, one of the type `NEVER` cannot.
    expect(states(service)).toEqual({ [PLAN]: 'NotDownloaded', [MANUAL]: 'NotAvailable' });
    // The copies are gone already, yet the state becomes `Deleted`, which keeps the user's own
    // deletion apart from `NotDownloaded`.
    await service.deleteExtFileLocally(get(service, PLAN));
    expect(get(service, PLAN).downloadStatus).toBe('Deleted');
  });

  it('are only marked by a reset, and forgotten when the device is cleared', async () => {
    const service = await start();
    await sync(service, file(PLAN, ALWAYS));
    await becomes(service, { [PLAN]: 'Downloaded' });
    await service.reset();
    await service.initializeCompleted();
    // The reset deletes the copy but keeps the list. Even a file of the type `ALWAYS` is not
    // loaded again at once.
    expect(states(service)).toEqual({ [PLAN]: 'NotDownloaded' });
    expect(await hasCopy('ServiceJob-500-v1-7001.pdf')).toBe(false);
    await service.clear();
    // Read after a restart, so the empty list is the stored one and not just that in memory.
    expect(states(await start())).toEqual({});
  });

  it('can be downloaded for a moment only', async () => {
    const service = await start();
    expect(await service.downloadTempFile(PLAN, 'drivelog.pdf')).toBe(true);
    expect(
      (await TestBed.inject(FileManagerService).getTempFileBlob('drivelog.pdf')).byteLength,
    ).toBeGreaterThan(0);
    // A failed download is told by the result and not by an exception.
    expect(await service.downloadTempFile(1, 'missing.pdf')).toBe(false);
  });

  it('are shared, which the user may cancel', async () => {
    const service = await start();
    await sync(service, file(PLAN));
    // The message alone tells a cancelled share from a failed one: this one resolves, the next
    // becomes `COULD_NOT_SHARE`.
    shared = () => Promise.reject(new Error(SHARE_CANCELED));
    await service.shareExtFile(get(service, PLAN));
    shared = () => Promise.reject(new Error('No app'));
    await expect(service.shareExtFile(get(service, PLAN))).rejects.toThrow(ExtFileError.COULD_NOT_SHARE);
  });

  it('are found by their owner, also on a pin', async () => {
    const service = await start();
    const photo = { extfiletypesyscode: 'PHOTODOC', fileextension: 'jpg' };
    // Files 1 and 2 belong to job 500, and 2 lies on pin 41 as well. Files 3 and 4 belong to 501,
    // and the pin of 4 has no id.
    await sync(
      service,
      file(1),
      file(2, { ...photo, pin: { id: 41, label: 'Leak' } }),
      file(3, { ownerid: 501 }),
      file(4, { ...photo, ownerid: 501, pin: { label: 'Deleted' } }),
    );
    const ids = (files: ExtFile[]) => files.map(({ id }) => id.kezId);
    const job = { kezId: 500, objRef: 'kez/ServiceJob' };
    expect(ids(service.getExtFilesForId(job))).toEqual([1, 2]);
    // The same number under another type of object finds nothing.
    expect(ids(service.getExtFilesForId({ ...job, objRef: 'kez/Branch' }))).toEqual([]);
    expect(ids(service.getPhotoDocuExtFilesForId(job))).toEqual([2]);
    expect(ids(service.getPhotoDocuExtFilesForId({ kezId: 41, objRef: 'kez/Pin' }))).toEqual([2]);
    // Neither this id nor the pin of file 4 has a `kezId`; two missing numbers must not count as
    // equal.
    expect(ids(service.getPhotoDocuExtFilesForId({ secondaryId: 1, objRef: 'kez/Pin' }))).toEqual([]);
  });
});

/**
 * Writes a copy past the service. The content must not be empty, because a file of size 0 counts
 * as missing.
 */
async function writeCopy(name: string): Promise<void> {
  await Filesystem.writeFile({
    directory: Directory.Cache,
    path: `extFiles/${name}`,
    data: btoa('content'),
    recursive: true,
  });
}
