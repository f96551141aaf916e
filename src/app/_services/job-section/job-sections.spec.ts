/*
 * Runs the service against a test back end and a simulated device that can be restarted. The tests
 * cover the tree of the current job, references that form a circle, and the paged download. Each
 * test begins with a reset back end and a new device; a restart within a test shows what was
 * really stored.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import type { JobSection } from '../../_model/job-section';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { JobSectionsZivadOervice } from './job-sections-zivad-oervice';

const { DEDICATED_JOBSECTIONS, REQUIREDUSERACTIONS } = APILevel;
/**
 * Small, so that the back end's sections need more than one page and follow-up requests occur.
 */
const PAGE_SIZE = 2;
const JOB = { kezId: 500, objRef: 'kez/ServiceJob' };

/**
 * A section as the back end sends it, with plain numbers as ids. Without a parent the member is
 * missing altogether, since spreading undefined adds nothing.
 */
const section = (id: number, label: string, level: number, parent?: number, job = 500) => ({
  ...{ id, label, name: label, level: `LEVEL_${level}`, servicejob: { id: job } },
  ...(parent && { parentjobsection: { id: parent } }),
});
/**
 * Names are out of order and differ in case to test the sorting. Section 7 refers to a parent, 99,
 * that is not in the list, and section 8 belongs to another job.
 */
const SECTIONS = [
  section(1, 'west wing', 1),
  section(2, 'East wing', 1),
  section(3, 'Floor 2', 2, 1),
  section(4, 'Floor 1', 2, 1),
  section(5, 'Room', 3, 3),
  section(6, 'Socket', 4, 5),
  section(7, 'Lost', 3, 99),
  section(8, 'Elsewhere', 1, undefined, 501),
];

describe('the sections of jobs', () => {
  let backend: Backend;
  let device: DayDevice;
  let service: JobSectionsZivadOervice;
  let state: GeneralClientStateService;

  // The services are fetched again after the restart, because the variables would otherwise still
  // hold the former instances.
  async function start(): Promise<void> {
    device.restart();
    state = await device.get(GeneralClientStateService);
    service = await device.get(JobSectionsZivadOervice);
  }
  const labels = (sections: JobSection[]) => sections.map(({ label }) => label);
  const find = (kezId: number) => service.getJobSectionById({ kezId, objRef: 'kez/JobSection' });

  beforeAll(async () => {
    backend = await startBackend({ pageSize: PAGE_SIZE });
  });

  beforeEach(async () => {
    backend.reset();
    device = new DayDevice(backend);
    await start();
  });

  afterAll(() => backend.close());

  it('are a tree of the current job', async () => {
    await service.updateJobSections(SECTIONS);
    // The sections are stored, but no job is chosen yet, so the tree is empty.
    expect([labels(service.jobSections$.value), find(1), service.getJobSectionsLevelOne()]).toEqual([
      [],
      undefined,
      [],
    ]);
    // From here on the sections come from the device's storage. Choosing the job then builds the
    // tree.
    await start();
    await state.setServicejobId(JOB);
    expect(labels(service.getChildJobSection(undefined))).toEqual(['East wing', 'west wing']);
    expect(labels(service.getChildJobSection(find(1)))).toEqual(['Floor 1', 'Floor 2']);
    expect(labels(service.getJobSectionsLevelThree(find(3)))).toEqual(['Room']);
    expect(labels(service.getChildJobSection(find(5)))).toEqual(['Socket']);
    // Section 6 is on LEVEL_4, the last level.
    expect(service.getChildJobSection(find(6))).toEqual([]);
    expect(service.getJobSectionsLevelTwo(undefined)).toEqual([]);
    expect(labels(service.getJobSectionsByServicejobId({ ...JOB, kezId: 501 }))).toEqual(['Elsewhere']);
    expect(service.getFullJobSectionLabel(find(5))).toBe('west wing | Floor 2 | Room');
    // The path stops at the unknown parent 99 and holds the section alone.
    expect(service.getFullJobSectionLabel(find(7))).toBe('Lost');
    expect(service.getFullJobSectionLabel(undefined)).toBe('');
    expect(service.getParentJobSectionWithLevel('LEVEL_1', find(5))?.label).toBe('west wing');
    // 'Floor 2' is on LEVEL_2, so LEVEL_3 lies below it: the section itself is the answer, or
    // nothing with an exact match.
    expect(service.getParentJobSectionWithLevel('LEVEL_3', find(3))?.label).toBe('Floor 2');
    expect(service.getParentJobSectionWithLevel('LEVEL_3', find(3), true)).toBeUndefined();
  });

  it('end a way that leads in a circle', async () => {
    // Each section names the other as its parent. The path from B collects B and A, stops when it
    // meets B again, and is then sorted by level, which gives 'A | B'.
    await service.updateJobSections([section(1, 'A', 1, 2), section(2, 'B', 2, 1)]);
    await state.setServicejobId(JOB);
    expect(service.getFullJobSectionLabel(find(2))).toBe('A | B');
  });

  it('come page by page for the jobs of the device', async () => {
    const jobs = await device.get(ServicejobsZivadOervice);
    const ids = new Set(backend.company.jobSections.map(({ servicejob }) => servicejob.id));
    // The jobs must be there first, since the request lists their ids.
    await jobs.receiveServicejobs(
      [...ids].map((id) => ({ id, label: 'J' })),
      [],
    );
    await service.sync(REQUIREDUSERACTIONS);
    expect(backend.requests).toEqual([]);

    await service.sync(DEDICATED_JOBSECTIONS);
    // The first request carries the list of jobs, the later ones only the id of the next part. The
    // set folds the later ones into one entry, however many pages there are.
    const [first, ...others] = backend.requests.map(({ endpoint, body }) => [endpoint, Object.keys(body)]);
    expect(backend.requests[0]?.body).toEqual({ sjoblist: [...ids].join(',') });
    expect(first).toEqual(['syncjobsections', ['sjoblist']]);
    expect(new Set(others.map(String))).toEqual(new Set(['syncnextpart,nextid']));
    const { length } = backend.company.jobSections;
    expect(service.allJobSections$.value).toHaveLength(length);

    // The first page still arrives and the next one fails. The restart then shows that the broken
    // download has not replaced the complete list on the device.
    backend.switches.set('syncnextpart', { status: 503 });
    await expect(service.sync(DEDICATED_JOBSECTIONS)).rejects.toMatchObject({ status: 503 });
    await start();
    expect(service.allJobSections$.value).toHaveLength(length);
    await service.clear();
    expect(service.allJobSections$.value).toEqual([]);
  });
});
