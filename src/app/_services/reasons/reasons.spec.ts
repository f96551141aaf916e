/*
 * Tests the reasons service on a test device with a backend that is started once for all tests and
 * closed at the end. Each test gets a new device, and the service is always fetched from that
 * device.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import { ReasonsZivadOervice } from './reasons-zivad-oervice';
import { ReasonsModule } from './reasons.module';

const BROKEN = { id: 1, label: 'Broken', code: 'B', type: 'reclamation' };
const LATE = { id: 2, label: 'Late', code: 'L', type: 'delivery' };

describe('ReasonsZivadOervice', () => {
  let backend: Backend;
  let device: DataDevice;

  beforeAll(async () => {
    backend = await startBackend();
  });

  beforeEach(() => {
    device = new DataDevice(backend, [ReasonsModule]);
    device.restart();
  });

  afterAll(() => backend.close());

  it('has the reasons of the last download of jobs after a restart, found by type and code', async () => {
    await (await device.get(ReasonsZivadOervice)).updateReasons([BROKEN, LATE]);
    device.restart();
    // Fetched again, since the service from before the restart would still have its list in
    // memory.
    const service = await device.get(ReasonsZivadOervice);
    const labels = (type?: string) => service.getReasonByType(type).map(({ label }) => label);
    expect(labels('reclamation')).toEqual(['Broken']);
    // An empty type is falsy and therefore does not filter, so both labels come back in the order
    // received.
    expect(labels('')).toEqual(['Broken', 'Late']);
    expect(service.getReasonByCode('L')?.id.kezId).toBe(2);
    expect(service.getReasonByCode(undefined)).toBeUndefined();
  });

  it('shows again what is stored when it is reset', async () => {
    const service = await device.get(ReasonsZivadOervice);
    // Both records have id 1, so only the later one, with the label "Quite broken", may be left.
    await service.updateReasons([BROKEN, { ...BROKEN, label: 'Quite broken' }]);
    // Empties the list in memory, so that the label expected below can only come back through the
    // reset.
    service.reasons$.next([]);
    await service.reset();
    expect(service.reasons$.value.map(({ label }) => label)).toEqual(['Quite broken']);
  });
});
