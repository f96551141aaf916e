/*
 * Checks one full round: the branches of the jobs go into the request, the downloaded equipment
 * refers to those branches, and the references survive a restart. The jobs service is replaced by
 * a bare subject, so the test decides which jobs exist. A page size of 2 keeps the backend's pages
 * small.
 */
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { Servicejob } from '../../_model/servicejob';
import { APILevel } from '../communication/api-level';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { EquipmentsZivadOervice } from './equipments-zivad-oervice';
import { EquipmentsModule } from './equipments.module';

function job(id: number, branchId?: number): Servicejob {
  // Compares with undefined and not for truth, so that job 4 really gets a branch with the id 0.
  return Servicejob.fromDto({ id, branch: branchId === undefined ? undefined : { id: branchId } });
}

describe('EquipmentsZivadOervice', () => {
  it('asks for the equipment at the branches of the jobs, whose reference it keeps', async () => {
    const backend = await startBackend({ pageSize: 2 });
    const device = new DataDevice(
      backend,
      [EquipmentsModule],
      [{ provide: ServicejobsService, useValue: { servicejobs$: new BehaviorSubject<Servicejob[]>([]) } }],
    );
    device.restart();
    // The jobs must be in place before the sync, which reads them once for its request.
    TestBed.inject(ServicejobsService).servicejobs$.next([
      job(1, 1001),
      job(2, 1001),
      job(3),
      job(4, 0),
      job(5, 1003),
    ]);
    const service = await device.get(EquipmentsZivadOervice);
    await service.sync(APILevel.UNKNOWN);
    expect(backend.requests[0]).toMatchObject({
      endpoint: 'syncequipment',
      body: { branchidsstr: '1001,1001,1003' },
    });
    const branches = service.equipments$.value.map(({ branch }) => branch.id.kezId);
    expect(new Set(branches)).toEqual(new Set([1001, 1003]));

    device.restart();
    const { equipments$ } = await device.get(EquipmentsZivadOervice);
    // Nothing is synced after the restart, so these references come from the store.
    expect(equipments$.value.map(({ branch }) => branch.id.kezId)).toEqual(branches);
    await backend.close();
  });
});
