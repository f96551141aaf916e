import { TestBed } from '@angular/core/testing';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DayDevice } from '../../../testing/day-device';
import { AppParameter } from '../../_model/app-parameter';
import type { KEZObject } from '../../_model/kez-object';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { APILevel } from '../communication/api-level';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { ReasonsZivadOervice } from '../reasons/reasons-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { JobDownloadService } from './job-download.service';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';

const NOW = Date.now();

const FIRST_DAY = {
  reasons: [{ id: 1, label: 'Late' }],
  branches: [{ id: 70, label: 'Customer', location: {} }],
  tours: [{ id: 9, label: 'T9', status: 15 }],
  tourStops: [{ id: 91, label: 'Stop 91', tour: { id: 9 }, sjidlist: '500' }],
  empjobmapping: [{ jobid: 500, empid: 11, plannedfromts: NOW, sortvalue: '1' }],
  jobsections: [{ id: 31, label: 'Roof', servicejob: { id: 500 }, level: 'LEVEL_1' }],
  jobs: [
    { id: 500, label: 'J500', status: 20, tour: { id: 9 }, tourstop: { id: 91 } },
    { id: 501, label: 'J501', status: 20 },
  ],
};
const SECOND_DAY = {
  reasons: [{ id: 2, label: 'Closed' }],
  branches: [{ id: 71, label: 'Other customer', location: {} }],
  tours: [{ id: 10, label: 'T10', status: 15 }],
  tourStops: [{ id: 92, label: 'Stop 92', tour: { id: 10 }, sjidlist: '502' }],
  empjobmapping: [{ jobid: 502, empid: 11, plannedfromts: NOW, sortvalue: '1' }],
  jobsections: [{ id: 32, label: 'Cellar', servicejob: { id: 502 }, level: 'LEVEL_1' }],
  jobs: [
    { id: 500, label: 'J500', status: 32 },
    { id: 502, label: 'J502', status: 20 },
    { id: 503, label: 'J503 New', status: 15, accountingnumber: 'NEW' },
  ],
};

const labels = (objects: KEZObject[]) => objects.map(({ label }) => label);

describe('the download of the jobs', () => {
  let backend: Backend;
  let device: DayDevice;

  async function start(jobsource: unknown = 3) {
    device.restart();
    (await device.get(AppParameterZivadOervice)).appParameters$.next(
      new AppParameter({ 'kezmc.mode.jobsource': jobsource }),
    );
    const app = {
      state: await device.get(GeneralClientStateService),
      branches: await device.get(BranchesZivadOervice),
      reasons: await device.get(ReasonsZivadOervice),
      jobs: await device.get(ServicejobsZivadOervice),
      tours: await device.get(TourZivadOervice),
      stops: await device.get(TourStopsZivadOervice),
      sections: await device.get(JobSectionsZivadOervice),
      mappings: await device.get(EmpJobMappingsZivadOervice),
      download: TestBed.inject(JobDownloadService),
    };
    await app.jobs.initializeCompleted();
    return app;
  }
  type App = Awaited<ReturnType<typeof start>>;

  async function download(app: App, reply: unknown, level = APILevel.APILEVEL): Promise<void> {
    backend.switches.set('*', { body: reply });
    await app.download.presync();
    await app.download.sync(level);
    await app.download.postsync();
  }

  function dayOf({ jobs, tours, stops, sections, mappings, reasons, branches, state }: App) {
    return {
      jobs: labels(jobs.servicejobs$.value),
      tours: labels(tours.tours$.value),
      stops: labels(stops.tourStops$.value),
      sections: labels(sections.allJobSections$.value),
      planned: mappings.empJobMappings$.value?.map(({ jobid }) => jobs.getServiceJobById(jobid)?.label),
      reasons: labels(reasons.reasons$.value),
      branches: labels(branches.branches$.value),
      current: state.getKezObjectForForm('kez/ServiceJob', undefined)?.label,
    };
  }

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    device = new DayDevice(backend);
  });

  afterAll(() => backend.close());

  it('leaves the old day or the new one, wherever the app ends', async () => {
    const oldDay = {
      jobs: ['J500', 'J501', 'New'],
      tours: ['T9'],
      stops: ['Stop 91'],
      sections: ['Roof'],
      planned: ['J500', 'New'],
      reasons: ['Late'],
      branches: ['Customer'],
      current: 'New',
    };
    const newDay = {
      jobs: ['J500', 'J502', 'J503 New'],
      tours: ['T10'],
      stops: ['Stop 92'],
      sections: ['Cellar'],
      planned: ['J502'],
      reasons: ['Closed'],
      branches: ['Customer', 'Other customer'],
      current: 'J503 New',
    };
    let isDone = false;
    let isNew = true;
    for (let steps = 1; !isDone; steps++) {
      if (isNew) {
        device = new DayDevice(backend);
        const app = await start();
        await download(app, FIRST_DAY);
        await app.jobs.createServicejob({ appaccountingnumber: 'NEW', name: 'New' });
        await app.state.setServicejobId(app.jobs.servicejobs$.value.at(-1)?.id);
      }
      const app = await start();
      expect(dayOf(app)).toEqual(oldDay);
      isDone = await device.runFor(steps, () => download(app, SECOND_DAY));
      const day = dayOf(await start());
      isNew = day.tours[0] === 'T10';
      expect({ steps, ...day }).toEqual({ steps, ...(isNew ? newDay : oldDay) });
    }
    expect(isNew).toBe(true);
  });
});
