/*
 * Checks how branches are downloaded, merged, changed and read back, with a backend and a device
 * that keeps its database. `download` sets the reply of the endpoint and runs a sync, while
 * `restart` starts the app anew on the same device. What a service lists after a restart therefore
 * comes from storage, and comparing it with the list before shows whether memory and database
 * agree.
 */
import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { APILevel } from '../communication/api-level';
import { BranchesDaoService } from './branches-dao.service';
import { BranchesZivadOervice } from './branches-zivad-oervice';
import { BranchesModule } from './branches.module';

/**
 * `more` comes last so that it can override the defaults, even with undefined. The location is
 * given because a branch without one is not taken over, as a test below shows.
 */
const branch = (id: number, more: object = {}) => ({
  id,
  label: `Branch ${id}`,
  location: { id: 1, label: 'Basel' },
  ...more,
});

describe('BranchesZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  beforeAll(async () => {
    backend = await startBackend({ pageSize: 3 });
  });

  beforeEach(() => {
    // All tests share one backend, and replies set by one of them must not reach the next.
    backend.reset();
    device = new DataDevice(backend, [BranchesModule]);
    device.restart();
  });

  afterAll(() => backend.close());

  async function download(...page: object[]): Promise<BranchesZivadOervice> {
    // The reply stays set, so a later sync in the same test gets it again unless it is replaced.
    backend.switches.set('syncbranches', { body: page });
    const service = await device.get(BranchesZivadOervice);
    await service.sync(APILevel.UNKNOWN);
    return service;
  }

  async function restart(): Promise<BranchesZivadOervice> {
    device.restart();
    return device.get(BranchesZivadOervice);
  }

  const ids = ({ branches$ }: BranchesZivadOervice) => branches$.value.map((each) => each.getKezId());

  it('loses neither a branch without a label nor its page', async () => {
    // The column `label` is NOT NULL, so the missing label of branch 2 could make its insert fail
    // and take the page with it.
    await download(branch(1), branch(2, { label: undefined }), branch(3));
    expect(ids(await restart())).toEqual([1, 2, 3]);
  });

  it('saves the rest of a page of which the database refuses a branch, and names that one in the log', async () => {
    // Asking for the service starts the app first: the trigger needs the table `branches` to
    // exist.
    await device.get(BranchesZivadOervice);
    device.files
      .open('kez')
      .exec(
        "CREATE TRIGGER full BEFORE INSERT ON branches WHEN NEW.id = 2 BEGIN SELECT RAISE(ABORT, 'refused'); END",
      );
    await download(branch(1), branch(2), branch(3));
    expect(ids(await restart())).toEqual([1, 3]);
    // Compares all errors in the log, so a second one, for instance for the whole page, would fail
    // the test too.
    expect(device.logger.lines.filter(({ level }) => level === 'error')).toEqual([
      {
        level: 'error',
        values: ['LeftOutRecords', '- left out', 'branches 2 Branch 2', expect.any(Error)],
      },
    ]);
  });

  it('reads back every member as the server sent it, and none that it left out', async () => {
    // `branchtype` has no column of its own, so it can only come back through the databag. The
    // other members of branch 1 do have columns.
    await download(
      branch(1, {
        defaultpersonphone: '061 1',
        geodataismanual: true,
        validlatitude: 47.5,
        branchtype: { id: 3, label: 'Hotel' },
      }),
      branch(2, { defaultpersonphone: '061 2', defaultpersonmobile: '' }),
    );
    const [first, second] = (await restart()).branches$.value;
    // `toColumns` writes an empty text for the missing email, yet it must be undefined when read
    // back.
    expect(first).toMatchObject({
      validPhone: '061 1',
      geodataismanual: true,
      geodataisaddresspreciseormanual: false,
      validlatitude: 47.5,
      location: { id: { kezId: 1 }, label: 'Basel' },
      branchType: { id: { kezId: 3 }, label: 'Hotel' },
      email: undefined,
    });
    // An empty mobile number that the server sent counts as given, so the other number is not
    // used. Branch 1 was sent none and falls back to 061 1, which would fail if the empty text of
    // its column were read as sent.
    expect(second?.validPhone).toBe('');
  });

  it('keeps a change that the user made to a branch', async () => {
    const service = await download(branch(1), branch(2), branch(3));
    const changed = service.getBranchById({ kezId: 2, objRef: 'kez/Branch' });
    if (!changed) throw new Error('Branch 2 is missing');
    changed.email = 'new@example.com';
    await service.updateBranch(changed);
    // The list holds the very instance that was passed in, at its old place.
    expect(service.branches$.value[1]).toBe(changed);
    const stored = (await restart()).branches$.value;
    // Sorting puts undefined last, so the expectation does not depend on the order in which rows
    // are read.
    expect(stored.map(({ email }) => email).sort()).toEqual(['new@example.com', undefined, undefined]);
  });

  it('adds the branches of another download to its own', async () => {
    const service = await download(branch(1), branch(2));
    // Branch 2 comes from both downloads: the later one wins, and 3 is added behind it.
    await service.updateBranches([branch(2, { label: 'Renamed' }), branch(3)]);
    expect(service.branches$.value.map(({ label }) => label)).toEqual(['Branch 1', 'Renamed', 'Branch 3']);
    // A branch without a location is left out, and the three already listed stay.
    await service.updateBranches([{ id: 4, label: 'Without a location' }]);
    expect(ids(service)).toEqual([1, 2, 3]);
  });

  it('keeps what only the jobs bring until they are downloaded anew', async () => {
    await (await download(branch(1))).updateBranches([branch(70), branch(71)]);
    // No `postsync` follows, as in a run that breaks off. Branches 1, 70 and 71 are missing from
    // this download but stay, ahead of the new 2.
    const brokenOff = await download(branch(2));
    for (const each of [brokenOff, await restart()]) expect(ids(each)).toEqual([1, 70, 71, 2]);

    const service = await download(branch(2));
    // Only 71 is brought again before `postsync`, so 1 and 70 are the ones to go, from the list
    // and from storage.
    await service.updateBranches([branch(71)]);
    await service.postsync();
    for (const each of [service, await restart()]) expect(ids(each)).toEqual([2, 71]);
  });

  it('lists a branch once that moved to a later page during the download', async () => {
    // The first page holds 1001 to 1003, and the next part brings 1002 once more. The later copy
    // counts and takes the later place, so 1003 moves ahead of it.
    backend.switches.set('syncnextpart', { body: [branch(1002, { label: 'Moved' }), branch(9)] });
    const service = await device.get(BranchesZivadOervice);
    await service.sync(APILevel.UNKNOWN);
    expect(ids(service)).toEqual([1001, 1003, 1002, 9]);
    expect(service.branches$.value[2]?.label).toBe('Moved');
    expect(ids(await restart())).toEqual([1001, 1003, 1002, 9]);
  });

  it('shows what it downloaded although the app is initialised anew meanwhile', async () => {
    const service = await device.get(BranchesZivadOervice);
    const dao = TestBed.inject(BranchesDaoService);
    // Makes one load slow and empty, so that it ends after the download; its late result must not
    // replace the downloaded list.
    vi.spyOn(dao, 'load').mockImplementationOnce(async () => {
      await new Promise((resolve) => setTimeout(resolve, 10));
      return [];
    });
    // Starts the initialisation in the middle of the download, when it saves, and does not wait
    // for it.
    vi.spyOn(dao, 'save').mockImplementationOnce(async () => void service.initialize());
    await download(branch(1));
    // Longer than the 10 ms of the slow load, so its result would have shown by now.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(ids(service)).toEqual([1]);
  });

  describe('with a long list', () => {
    const many = Array.from({ length: 1200 }, (_, index) => branch(index + 1));

    it('is ready when all of it can be looked up', async () => {
      await download(...many);
      expect(ids(await restart())).toEqual(many.map(({ id }) => id));
    });

    it('does not bring back what was cleared while it was read', async () => {
      await download(...many);
      const service = await restart();
      await service.clear();
      // Gives a read that might still be under way time to publish what it found; the list has to
      // stay empty.
      await new Promise((resolve) => setTimeout(resolve, 50));
      expect(service.branches$.value).toEqual([]);
    });

    it('does not undo a change that was made while it was read', async () => {
      await download(...many);
      const service = await restart();
      const changed = service.getBranchById({ kezId: 2, objRef: 'kez/Branch' });
      if (!changed) throw new Error('Branch 2 is missing');
      changed.email = 'new@example.com';
      await service.updateBranch(changed);
      // The full length shows that the change neither cut the list short nor added a branch twice.
      expect(service.branches$.value).toHaveLength(many.length);
      expect(service.getBranchById(changed.id)?.email).toBe('new@example.com');
    });
  });
});
