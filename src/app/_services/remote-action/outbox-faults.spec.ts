/*
 * Drives an outbox on a simulated device against a local backend that can be told to fail, drop or
 * hang requests, and judges it by what the backend recorded. `untilKilled` runs a piece of work
 * until it ends or the app dies; starting the same device again plays the restart. `transmitAll`
 * then empties the outbox, and `arrivals` reduces the recorded requests to the order in which
 * actions came. Random events come from a seed, so a failing day draws the same numbers again.
 */
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import type { Rule } from '../../../../tools/backend/switches.ts';
import { OutboxDevice } from '../../../testing/outbox-device';
import { randomNumbers } from '../../../testing/random-numbers';
import { RemoteAction } from '../../_model/remote-action';
import type { CachedFifoRemoteActionService } from './cached-fifo-remote-action.service';

/**
 * The `id` in the body repeats the key, so that a body that arrives with the members of another
 * action shows.
 */
function tap(endpoint: string, actionkey: number, fifo: boolean): RemoteAction {
  return new RemoteAction({ endpoint, data: { actionkey, id: `id ${actionkey}` }, cachable: true, fifo });
}

/** What a working day brings. The order of photos and positions does not matter. */
const KINDS = ['startofpause', 'startofpause', 'photodoc', 'logposition'] as const;

/**
 * `startofpause` stands twice in `KINDS`, so it is drawn about half of the time: 0 and 1 give an
 * action whose order matters, 2 and 3 a photo or a position.
 */
function anyTap(random: (limit: number) => number, actionkey: number): RemoteAction {
  const endpoint = KINDS[random(KINDS.length)] ?? KINDS[0];
  return tap(endpoint, actionkey, endpoint === KINDS[0]);
}

/**
 * Ends also when the app is killed in the middle, but not before its request: what arrived later would look like a
 * request of the next app. The clock moves only while a request hangs.
 */
async function untilKilled(backend: Backend, device: OutboxDevice, work: () => Promise<void>): Promise<void> {
  let isOver = false;
  // Not awaited, because the loop below must also end on a kill that leaves this work pending. A
  // failure counts as an end: a refused action is simply not noted as accepted.
  void work()
    .catch(() => {})
    .then(() => (isOver = true));
  while ((!isOver && !device.isKilled) || device.requestsUnderWay) {
    if (backend.hanging) vi.advanceTimersByTime(device.patience);
    // `setImmediate` is not among the faked timers. Each round thus gives real network traffic and
    // pending promises a turn, while the faked clock stands still.
    await new Promise((resolve) => setImmediate(resolve));
  }
}

/**
 * A run may fail without ending the loop; only an outbox that is still not empty after 100 runs
 * does. A list that is `undefined` was not read yet and does not count as empty.
 */
async function transmitAll(outbox: CachedFifoRemoteActionService): Promise<void> {
  for (let runs = 0; runs < 100; runs++) {
    await outbox.processRemoteActions().catch(() => {});
    if (outbox.remoteActions$.value?.length === 0) return;
  }
  throw new Error('The outbox does not get empty');
}

/** The order in which the actions arrived; repeats of an action directly behind it are left out. */
function arrivals(backend: Backend, actions: readonly RemoteAction[]): unknown[] {
  const expected = new Set(actions.map(({ data }) => data?.['actionkey']));
  const keys = backend.actions.map(({ body }) => body['actionkey']).filter((key) => expected.has(key));
  // Keys 1, 1, 2 become 1, 2, but 1, 2, 1 stays as it is: a repeat that comes after another action
  // breaks the order and must fail the test.
  return keys.filter((key, index) => key !== keys[index - 1]);
}

const FAULTS: readonly Rule[] = [
  { status: 500 },
  { status: 400, body: { message: 'No' } },
  { status: 401 },
  { text: '<html>Sign in to the hotspot</html>' },
  { drop: 'request' },
  { drop: 'reply' },
  { hang: 'request' },
  { hang: 'reply' },
];

describe('An outbox among faults', () => {
  let backend: Backend;

  beforeEach(async () => {
    backend = await startBackend();
    // Only these two are faked: the backend and the device talk over real I/O, which needs the
    // other timers and immediates to run.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    vi.spyOn(console, 'log').mockReturnValue();
  });
  afterEach(async () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    await backend.close();
  });

  // Lets the app live one step longer in each round, from 0 on, until it survives the whole work.
  // So each step at which it could die gets its own round with an empty backend and a new device.
  it('sends each accepted action, in order, wherever the app was killed', async () => {
    let stepsToLive = 0;
    for (let isOver = false; !isOver; stepsToLive++) {
      backend.reset();
      const device = new OutboxDevice(backend);
      const actions = [tap('startofwork', 1, true), tap('photodoc', 2, false), tap('endofwork', 3, true)];
      const accepted: unknown[] = [];
      const outbox = device.start(stepsToLive);
      await untilKilled(backend, device, async () => {
        for (const action of actions) {
          await outbox.sendRemoteAction(action);
          // Reached only when the outbox has taken the action. One that was cut off before this
          // may arrive or not; both are right.
          accepted.push(action.data?.['actionkey']);
        }
        await outbox.processRemoteActions();
      });
      isOver = !device.isKilled;

      // Starts without a limit of steps on the same device, so it has to send what the killed app
      // left behind.
      await transmitAll(device.start());
      const where = `killed at step ${stepsToLive}`;
      // Cuts the expected keys to as many as the backend recorded: after two it must be 1 and 2.
      // With none recorded the empty list passes here, and the next check then demands that none
      // was accepted.
      expect(arrivals(backend, actions), where).toEqual([1, 2, 3].slice(0, backend.actions.length));
      expect(arrivals(backend, actions), where).toEqual(expect.arrayContaining(accepted));
      for (const { body } of backend.actions) expect(body['id']).toBe(`id ${String(body['actionkey'])}`);
    }
    // Keeps the test from passing idly: the rounds would be few if the steps were no longer
    // counted.
    expect(stepsToLive).toBeGreaterThan(50);
  });

  it.each([1, 2])('ends in the same state after any day (%i)', async (seed) => {
    const random = randomNumbers(seed);
    const device = new OutboxDevice(backend);
    device.patience = 100;
    const actions: RemoteAction[] = [];
    const accepted = new Set<unknown>();
    /** With the number of requests before the deletion. */
    const deleted = new Map<unknown, number>();
    let outbox = device.start();
    for (let event = 0; event < 200; event++) {
      await untilKilled(backend, device, async () => {
        // Of 11 numbers, 0 to 5 send, 6 switches the connection (on in two of three cases), 7 sets
        // a fault for one to three requests, 8 and 9 transmit, and 10 deletes a waiting action.
        const what = random(11);
        if (what < 6) {
          const action = anyTap(random, event);
          actions.push(action);
          await outbox.sendRemoteAction(action);
          accepted.add(event);
        } else if (what === 10) {
          const waiting = outbox.remoteActions$.value ?? [];
          const action = waiting[random(waiting.length || 1)];
          // An empty list gives index 0 and thus no action. During a transmission the action could
          // already be on its way and arrive after its deletion, which the last check would take
          // for an error.
          if (!action || outbox.isTransmitting$.value) return;
          // The app may be killed on either side of the deletion.
          accepted.delete(action.data?.['actionkey']);
          await outbox.removeLocalRemoteAction(action);
          // Noted only after the deletion has ended. With 7 requests recorded by then, the key
          // must not occur from the eighth on; an earlier arrival is allowed, as the app may have
          // missed the reply to it.
          deleted.set(action.data?.['actionkey'], backend.actions.length);
        } else if (what === 6) device.isConnected$.next(random(3) > 0);
        else if (what === 7)
          backend.switches.set(KINDS[1 + random(3)] ?? KINDS[0], {
            ...FAULTS[random(FAULTS.length)],
            times: 1 + random(3),
          });
        else await outbox.processRemoteActions();
      });
      // A killed app is always replaced, a living one in about one of 20 events. The next one dies
      // within 300 steps unless it is replaced before.
      if (device.isKilled || random(20) === 0) outbox = device.start(random(300));
    }

    backend.switches.reset();
    device.isConnected$.next(true);
    await transmitAll(device.start());
    const inOrder = arrivals(
      backend,
      actions.filter(({ fifo }) => fifo),
    );
    // The keys are the event numbers, so the right order is the rising one. The set also makes a
    // late repeat fail. They are compared as numbers, since a plain sort would put 10 before 9.
    expect(inOrder).toEqual([...new Set(inOrder)].sort((a, b) => Number(a) - Number(b)));
    expect(arrivals(backend, actions)).toEqual(expect.arrayContaining([...accepted]));
    // About 109 of the 200 events send something. The two limits make sure that the day had enough
    // accepted and deleted actions for the checks to mean something.
    expect(accepted.size).toBeGreaterThan(50);
    expect(deleted.size).toBeGreaterThan(3);
    for (const [actionkey, requests] of deleted)
      expect(backend.actions.slice(requests).map(({ body }) => body['actionkey'])).not.toContain(actionkey);
  });

  it.each([1, 2])('gets everything sent by itself once the faults are over (%i)', async (seed) => {
    const random = randomNumbers(seed);
    const device = new OutboxDevice(backend);
    // The test moves the clock in large steps.
    device.patience = 1e9;
    const outbox = device.start();
    outbox.maxTransmission = 1 + random(4);
    const isIdle = () => vi.waitFor(() => expect(outbox.isTransmitting$.value).toBe(false));
    // What can set off or overlap a transmission; the loop draws from these without waiting for
    // them.
    const occasions = [
      () => outbox.processRemoteActions(),
      () => outbox.retryTransmittingRemoteActions(),
      async () => device.backgroundFetch.emit('ENTERBACKGROUND'),
      () => vi.advanceTimersByTimeAsync(random(60_000)),
      isIdle,
    ];
    for (let event = 0; event < 40; event++) {
      const action = anyTap(random, event);
      // Of 9 numbers, 0 to 3 send, 4 and 5 let an endpoint fail up to six times, 6 deletes, and 7
      // and 8 draw an occasion.
      const what = random(9);
      if (what < 4) await outbox.sendRemoteAction(action);
      else if (what < 6) backend.switches.set(action.endpoint, { status: 500, times: 1 + random(6) });
      else if (what === 6) {
        const waiting = outbox.remoteActions$.value ?? [];
        // Where nothing waits, the new action stands in, though it was never sent: deleting an
        // action that has no row must not fail either.
        await outbox.removeLocalRemoteAction(waiting[random(waiting.length || 1)] ?? action);
      }
      // Not awaited: they overlap.
      else void occasions[random(occasions.length)]?.().catch(() => {});
    }
    await isIdle();
    backend.switches.reset();
    // Nothing here asks for a transmission: within two hours of the faked clock the outbox must
    // send the rest by its own timers.
    for (let minute = 0; minute < 120 && outbox.remoteActions$.value?.length; minute++) {
      await vi.advanceTimersByTimeAsync(60_000);
      // The clock only starts a run. Its requests take real time, so they must end before the next
      // minute passes.
      await isIdle();
    }
    expect(outbox.remoteActions$.value).toEqual([]);
  });
});
