import type { NOXBackgroundFetchPlugin } from '../../../../plugins/nox-background-fetch/src';
import { NOXBackgroundFetchWeb } from '../../../../plugins/nox-background-fetch/src/web';
import { TestBackgroundFetch } from '../../../testing/outbox-device';
import { SilentLogger } from '../../../testing/silent-logger';
import { BackgroundHandOff } from './background-hand-off';
import { TIMES, TransmissionScheduler } from './transmission-scheduler';

const MINUTE = 60_000;

/** Scheduler and hand-off over the phones' plugin, with batches that the test lets fail. */
function schedule(plugin: NOXBackgroundFetchPlugin = new TestBackgroundFetch()) {
  const logger = new SilentLogger();
  const state = { isOffline: false, waiting: 0, starts: [] as number[] };
  const begin = Date.now();
  const handOff = new BackgroundHandOff(logger, plugin, {
    remaining: () => state.waiting,
    transmitBatch: async () => {
      state.starts.push(Date.now() - begin);
      if (state.isOffline) throw new Error('offline');
      const sent = Math.min(state.waiting, 15);
      state.waiting -= sent;
      return sent > 0;
    },
  });
  const scheduler = new TransmissionScheduler(logger, {
    isRunning: () => false,
    hasNetwork: () => true,
    transmit: () => handOff.triggerTransmission(),
  });
  return { state, scheduler, handOff };
}

describe('The scheduling of transmissions', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each([
    { platform: 'phone', plugin: () => new TestBackgroundFetch() },
    { platform: 'browser', plugin: () => new NOXBackgroundFetchWeb() },
  ])(
    'waits longer after each failure on a $platform, up to an hour, until an action was sent',
    async ({ plugin }) => {
      const { state, scheduler } = schedule(plugin());
      state.isOffline = true;
      scheduler.scanForRemoteActions(TIMES.SOON);
      await vi.advanceTimersByTimeAsync(5 * 60 * MINUTE);
      const pauses = state.starts.map((time, index) => time - (state.starts[index - 1] ?? 0));
      const doubling = [15, 30, 60, 120, 240, 480, 960, 1920].map((seconds) => seconds * 1000);
      expect(pauses).toEqual([5000, ...doubling, ...Array<number>(3).fill(60 * MINUTE)]);

      scheduler.resetRetryDelay();
      expect(scheduler.getRetryDelay()).toBe(TIMES.RETRY);
    },
  );

  it('does not postpone a pending scan, but replaces a pending retry', async () => {
    const { state, scheduler } = schedule();
    state.isOffline = true;
    scheduler.scanForRemoteActions(TIMES.SOON);
    await vi.advanceTimersByTimeAsync(2000);
    scheduler.scanForRemoteActions(TIMES.SOON);
    await vi.advanceTimersByTimeAsync(4000);
    scheduler.scanForRemoteActions(0);
    await vi.advanceTimersByTimeAsync(2000);
    scheduler.scanForRemoteActions(TIMES.SOON);
    await vi.advanceTimersByTimeAsync(3000);
    expect(state.starts).toEqual([5000, 11_000]);
    await vi.advanceTimersByTimeAsync(30_000);
    expect(state.starts).toEqual([5000, 11_000, 41_000]);
  });

  it.each([
    { case: 'ends with the time that the phone grants', waiting: 40, grants: 1, remaining: [25, 10] },
    { case: 'stops when a batch brings nothing on its way', waiting: 20, grants: 9, remaining: [5, 0, 0] },
  ])('$case', async ({ waiting, grants, remaining }) => {
    const plugin = new TestBackgroundFetch();
    const { state, handOff } = schedule(plugin);
    state.waiting = waiting;
    plugin.grants = grants;
    await handOff.triggerTransmission();
    expect(plugin.remaining).toEqual(remaining);
  });

  it('goes on in a browser until nothing waits', async () => {
    const { state, handOff } = schedule(new NOXBackgroundFetchWeb());
    state.waiting = 40;
    await handOff.triggerTransmission();
    expect(state).toMatchObject({ waiting: 0, starts: [0, 0, 0] });
  });

  it('ends every waiting trigger with the failure of the hand-off', async () => {
    const { state, handOff } = schedule();
    state.isOffline = true;
    const triggers = [handOff.triggerTransmission(), handOff.triggerTransmission()];
    const results = await Promise.allSettled(triggers);
    expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  });
});
