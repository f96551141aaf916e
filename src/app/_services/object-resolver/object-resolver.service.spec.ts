import { TestBed } from '@angular/core/testing';
import { startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { provideTestTexts } from '../../../testing/texts';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { BranchesModule } from '../branches/branches.module';
import { CarsModule } from '../cars/cars.module';
import { APILevel } from '../communication/api-level';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { JobSectionsService } from '../job-section/job-sections.service';
import { MaterialDemandInfosService } from '../material-demand-infos/material-demand-infos.service';
import { MaterialsService } from '../materials/materials.service';
import { PinsService } from '../pins/pins.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';
import { ObjectResolverService } from './object-resolver.service';

describe('ObjectResolverService', () => {
  it('finds what is loaded and warns of types that it does not know', async () => {
    const backend = await startBackend();
    const device = new DataDevice(
      backend,
      [BranchesModule, CarsModule],
      [
        provideTestTexts(),
        ...[
          ServicejobsService,
          TourService,
          JobSectionsService,
          DeficiencyTicketsService,
          MaterialsService,
          MaterialDemandInfosService,
          PinsService,
        ].map((provide) => ({
          provide,
          useValue: {},
        })),
      ],
    );
    device.restart();
    await (await device.get(BranchesZivadOervice)).sync(APILevel.UNKNOWN);
    const resolver = TestBed.inject(ObjectResolverService);

    expect(resolver.getObject({ kezId: 1001, objRef: 'kez/Branch' })?.label).toContain('Alpenhof');
    expect(resolver.getObject({ kezId: 1001, objRef: 'kez/Car' })).toBeUndefined();
    expect(device.logger.lines.filter(({ level }) => level === 'warn')).toEqual([]);
    expect(resolver.getObject({ kezId: 1, objRef: 'kez/Employee' })).toBeUndefined();
    expect(device.logger.lines.at(-1)).toMatchObject({ level: 'warn' });
    await backend.close();
  });
});
