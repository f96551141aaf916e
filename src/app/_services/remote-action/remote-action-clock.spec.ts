/*
 * Checks that the times of the clock keep rising through a device clock set back, restarts,
 * unusable stored values and failing writes. Each `start` makes a new clock over the same store,
 * which is what a restart leaves.
 */
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { SilentLogger } from '../../../testing/silent-logger';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { LAST_TIME_KEY, RemoteActionClock } from './remote-action-clock';

describe('RemoteActionClock', () => {
  let device: MemoryPreferencesStore;
  const start = () => new RemoteActionClock(new SilentLogger(), new KeyValuePersistenceService(device));

  beforeEach(() => void (device = new MemoryPreferencesStore()));
  afterEach(() => vi.restoreAllMocks());

  it('only goes forward, though the device clock is set back and the app restarts', async () => {
    const now = vi.spyOn(Date, 'now').mockReturnValue(5000);
    const clock = start();
    // Asked for at once, the two still differ: the first takes the device's 5000, the second 5000
    // + 1.
    expect(await Promise.all([clock.next(), clock.next()])).toEqual([5000, 5001]);
    now.mockReturnValue(1000);
    expect(await clock.next()).toBe(5002);
    expect(await start().next()).toBe(5003);
    now.mockReturnValue(9000);
    expect(await start().next()).toBe(9000);
  });

  // The first value is readable but no number, the second cannot be parsed. Both count as 0, so
  // the device's time wins.
  it.each(['"soon"', '{cut o'])('starts anew after the stored time %s', async (stored) => {
    device.entries.set(LAST_TIME_KEY, stored);
    vi.spyOn(Date, 'now').mockReturnValue(5000);
    expect(await start().next()).toBe(5000);
  });

  it('gives a time also while nothing can be stored', async () => {
    const clock = start();
    vi.spyOn(device, 'set').mockRejectedValue(new Error('disk full'));
    // The last time is also kept in memory, so the second call rises without the store.
    const first = await clock.next();
    expect(await clock.next()).toBeGreaterThan(first);
  });
});
