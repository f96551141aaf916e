import { TestBed } from '@angular/core/testing';
import { startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { KEZObject } from '../../_model/kez-object';
import { APILevel } from '../communication/api-level';
import { Servicejob, ServicejobsService } from '../servicejobs/servicejobs.service';
import { EquipmentsZivadOervice } from './equipments-zivad-oervice';
import { EquipmentsModule } from './equipments.module';

function job(id: number, branchId?: number): Servicejob {
  const branch = branchId === undefined ? undefined : new KEZObject(branchId, undefined, '', 'kez/Branch');
  return Object.assign(new KEZObject(id, undefined, '', 'kez/ServiceJob'), { branch });
}

describe('EquipmentsZivadOervice', () => {
  it('asks for the equipment at the branches of the jobs, whose reference it keeps', async () => {
    const backend = await startBackend({ pageSize: 2 });
    const device = new DataDevice(backend, [EquipmentsModule]);
    device.restart();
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
    expect(equipments$.value.map(({ branch }) => branch.id.kezId)).toEqual(branches);
    await backend.close();
  });
});
