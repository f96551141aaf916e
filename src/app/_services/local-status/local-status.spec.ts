import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { Servicejob, SERVICEJOB_LOCALSTATUS_ATTRIBUTES } from '../../_model/servicejob';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { LOCALSTATUS_SERVICEJOB, LocalStatusService } from './local-status.service';

describe('what the device knows better of jobs', () => {
  const preferences = new MemoryPreferencesStore();
  const write = vi.spyOn(preferences, 'set');

  const open = () => {
    const service = new LocalStatusService(new SilentLogger(), new KeyValuePersistenceService(preferences));
    return {
      service,
      overlays: service.open<Servicejob>(LOCALSTATUS_SERVICEJOB, SERVICEJOB_LOCALSTATUS_ATTRIBUTES),
    };
  };

  beforeEach(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    await preferences.clear();
    write.mockClear();
  });

  it('is written once for all jobs, and only when it is new', async () => {
    const { overlays } = open();
    const jobs = Array.from({ length: 50 }, (_, id) => Servicejob.fromDto({ id: id + 1, status: 20 }));
    const ofDevice = Servicejob.fromDto({ secondaryid: 1, status: 10 });
    await overlays.remember([...jobs, ofDevice]);
    await overlays.remember(jobs);
    expect(write).toHaveBeenCalledTimes(1);
    const stored = JSON.parse((await preferences.get(LOCALSTATUS_SERVICEJOB)) ?? '') as object;
    expect(Object.keys(stored)).toHaveLength(50);
    expect(stored).toMatchObject({ 1: { status: 20, paidAmtCard: 0, paidAmtCash: 0 } });
  });

  it('goes with the next write when one fails', async () => {
    const { overlays } = open();
    const job = Servicejob.fromDto({ id: 1, status: 30 });
    write.mockRejectedValueOnce(new Error('full'));
    await overlays.remember([job]);
    await overlays.remember([job]);
    const { overlays: later, service } = open();
    await later.load();
    const fromServer = () => later.around(Servicejob).fromDto({ id: 1, status: 20 }).status;
    expect(fromServer()).toBe(30);
    await service.reset();
    await later.load();
    expect(fromServer()).toBe(20);
    expect(await preferences.keys()).toEqual([]);
  });
});
