/*
 * Tests the material demand lists against a test backend and a device whose storage survives
 * restarts. One reply serves all cases; the tests vary the API level, the completeness of the
 * reply and the signed-in state. Each compares what the service shows, often with a second
 * instance after a restart, to tell stored data from data in memory.
 */
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import type { KEZRecord } from '../../_model/kez-record';
import { Servicejob } from '../../_model/servicejob';
import { APILevel } from '../communication/api-level';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { MaterialDemandInfosServiceModule } from './material-demand-infos-service.module';
import { MaterialDemandInfosZivadOervice } from './material-demand-infos-zivad-oervice';

/**
 * The records refer to each other: position 31 belongs to demand 21 and comes with delivery 41,
 * while position 32 has no delivery.
 */
const REPLY = {
  materialdemands: [{ id: 21, label: 'D21', servicejob: { id: 12 }, demandnumber: 'D21', extid: 'X' }],
  materialdemandpositions: [
    {
      ...{ id: 31, label: 'Pipes', materialdemand: { id: 21 }, materialdelivery: { id: 41 }, amount: 2.5 },
      ...{ dlvinfopalletnbr: 'P1', dlvinfoloadingorder: '2', dlvinfopalletcomment: 'On top' },
    },
    { id: 32, label: 'Screws', materialdemand: { id: 21 } },
  ],
  materialdeliveries: [
    {
      id: 41,
      label: 'Morning',
      deliverydate: 1_767_250_800_000,
      ispreliminarydeliverydate: true,
      car: { id: 3 },
    },
  ],
};

describe('MaterialDemandInfosZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  // The new service instance has only the device's storage to start from.
  const restart = () => {
    device.restart();
    return device.get(MaterialDemandInfosZivadOervice);
  };
  // Leaves out the raw data and the label settings, so that the comparison covers just the
  // record's own fields.
  const shown = (service: MaterialDemandInfosZivadOervice) =>
    [service.materialDemands$, service.materialDemandPositions$, service.materialDeliveries$].map(
      ({ value }: { value: KEZRecord[] }) =>
        value.map(({ databag: _databag, labelFormatSettings: _settings, ...record }) => record),
    );

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    backend.reset();
    // The third job has only a secondary id, to show which number the request uses for it.
    const jobs = [{ id: 12 }, { id: 15 }, { secondaryid: 3 }].map((dto) => Servicejob.fromDto(dto));
    device = new DataDevice(
      backend,
      [MaterialDemandInfosServiceModule],
      [{ provide: ServicejobsService, useValue: { servicejobs$: new BehaviorSubject(jobs) } }],
    );
  });

  afterAll(() => backend.close());

  it('asks for the demands of the jobs on the device, and has the same after a restart', async () => {
    const service = await restart();
    backend.switches.set('*', { body: REPLY });
    await service.sync(APILevel.MATERIALDEMAND);
    // Jobs 12 and 15 are named by their id and the third by its secondary id 3.
    expect(backend.requests.at(-1)?.body).toEqual({ sjoblist: '12,15,3' });
    const again = await restart();
    expect(shown(again)).toEqual(shown(service));
    // The flag has no column in the delivery table, so finding it after a restart shows that more
    // than the columns is restored.
    expect(again.getMaterialDeliveryById({ kezId: 41, objRef: '' })?.isPreliminaryDeliveryDate).toBe(true);
    const [pipes, screws] = again.materialDemandPositions$.value;
    expect(pipes).toMatchObject({
      amount: 2.5,
      deliveryInfoLoadingOrder: '2',
      deliveryInfoPalletComment: 'On top',
    });
    // A missing reference is still an object, only without an id. Code that asks whether a
    // delivery exists must look at kezId.
    expect(screws?.materialDelivery.id.kezId).toBeUndefined();
  });

  it('has none from an older back end', async () => {
    const service = await restart();
    backend.switches.set('*', { body: REPLY });
    await service.sync(APILevel.MATERIALDEMAND);
    // Forgets the request of the first sync, so that the check below sees only those of the
    // second.
    backend.requests.length = 0;
    // This level lies below MATERIALDEMAND, so the lists are emptied and no request is sent.
    await service.sync(APILevel.DEDICATED_JOBSECTIONS);
    expect([shown(service), backend.requests]).toEqual([[[], [], []], []]);
  });

  it('keeps the old lists after a reply that lacks one, and without a user', async () => {
    const service = await restart();
    backend.switches.set('*', { body: REPLY });
    await service.sync(APILevel.MATERIALDEMAND);
    const before = shown(service);
    // An undefined property disappears from JSON, so the reply arrives without the list of
    // deliveries.
    backend.switches.set('*', { body: { ...REPLY, materialdeliveries: undefined } });
    await expect(service.sync(APILevel.MATERIALDEMAND)).rejects.toThrow('did not answer with a list');
    device.signedIn.next(false);
    await service.sync(APILevel.UNKNOWN);
    // Checks the running service and a restarted one, since neither the subjects nor the storage
    // may have changed.
    for (const each of [service, await restart()]) expect(shown(each)).toEqual(before);
  });
});
