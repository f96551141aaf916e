/*
 * Runs `GPSTrackService` with a real location service and action context on top of test doubles
 * for the device and the working state. A test names the tracked tours, publishes them with `load`
 * and feeds positions through `background.tell`. What comes out is read from
 * `background.callbacks`, which shows whether a watcher runs, and from the queued actions. The
 * last test puts an outbox and a local backend in place of the plain queue.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { OutboxDevice } from '../../../testing/outbox-device';
import { SilentLogger } from '../../../testing/silent-logger';
import { TestBackgroundGeolocation, TestGeolocation } from '../../../testing/test-geolocation';
import { testTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import { ClientState } from '../../_model/client-state';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { RemoteAction } from '../../_model/remote-action';
import { Tour } from '../../_model/tour';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import type { AppService } from '../app/app.service';
import type { ClientStateService } from '../client-state/client-state.service';
import type { Credentials } from '../credentials/credentials.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { DeviceLocationService } from '../location/device-location.service';
import { LocationError } from '../location/location-error';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { RemoteActionBuilderContext } from '../remote-action-builder/remote-action-builder-context';
import { RemoteActionClock } from '../remote-action/remote-action-clock';
import type { RemoteActionService } from '../remote-action/remote-action.service';
import type { TourService } from '../tour/tour.service';
import { GPSTrackService } from './gps-track.service';

const MORNING = Tour.fromDto({ id: 7, label: 'Morning' });
const EVENING = Tour.fromDto({ id: 3, label: 'Evening' });

/** The tours of the working state; it publishes the same object after each change. */
class TrackedTours {
  /**
   * Neither state nor status is there until `load`, so a service can be built before the working
   * state is known.
   */
  readonly initializeStatus$ = new BehaviorSubject(InitializeStatus.NOT_INITIALIZED);
  readonly theState = new BehaviorSubject<ClientState | undefined>(undefined);
  private readonly state = new ClientState();

  constructor(...tours: Tour[]) {
    // Tours are held by their number alone. An id without one counts as 0, here as in the two
    // methods below.
    this.state.activeTrackedTours = new Set(tours.map(({ id }) => id.kezId ?? 0));
  }

  /**
   * The state goes out before the status, so whoever waits for INITIALIZED finds the state already
   * there. A second call publishes the same state again, which the test of refused positions uses.
   */
  load(): void {
    this.theState.next(this.state);
    this.initializeStatus$.next(InitializeStatus.INITIALIZED);
  }

  async addActiveTrackedTour({ kezId = 0 }: KEZObjectId): Promise<void> {
    this.change((tours) => tours.add(kezId));
  }

  async removeActiveTrackedTour({ kezId = 0 }: KEZObjectId): Promise<void> {
    this.change((tours) => tours.delete(kezId));
  }

  /**
   * The set is replaced by a changed copy, while the `ClientState` around it stays the same
   * object. Adding a tour twice leaves the set as it was, but is published all the same.
   */
  private change(change: (tours: Set<number>) => unknown): void {
    const tours = new Set(this.state.activeTrackedTours);
    change(tours);
    this.state.activeTrackedTours = tours;
    this.theState.next(this.state);
  }
}

describe('GPSTrackService', () => {
  let geolocation: TestGeolocation;
  let background: TestBackgroundGeolocation;
  let queued: RemoteAction[];

  beforeEach(() => {
    geolocation = new TestGeolocation();
    background = new TestBackgroundGeolocation();
    queued = [];
    testTexts();
  });
  // `settle` would wait forever on a faked `setTimeout`, so real timers come back even after a
  // test that failed.
  afterEach(() => void vi.useRealTimers());

  // By default actions are only collected in `queued`. The parameters become the app parameters
  // that the location service reads.
  function start(
    tracked: TrackedTours,
    outbox: Pick<RemoteActionService, 'sendRemoteAction'> = {
      sendRemoteAction: async (action) => void queued.push(action),
    },
    parameters = {},
  ): GPSTrackService {
    const logger = new SilentLogger();
    const location = new DeviceLocationService(
      logger,
      { appParameters$: new BehaviorSubject(new AppParameter(parameters)) } as unknown as AppParameterService,
      geolocation,
      background,
      TestBed.inject(TranslateService),
    );
    const context = new RemoteActionBuilderContext(
      { getTokenId: async () => 'token' } as AppService,
      { credentials$: new BehaviorSubject<Credentials | undefined>({ username: 'anna' }) },
      new RemoteActionClock(logger, new KeyValuePersistenceService(new MemoryPreferencesStore())),
      logger,
      location,
    );
    // The tour service knows only tour 7. Tour 3 can be tracked but is not found, as for a tour
    // that has left the device.
    return new GPSTrackService(
      logger,
      tracked as unknown as ClientStateService,
      { getTourById: (id) => (id?.kezId === 7 ? MORNING : undefined) } as TourService,
      location,
      outbox as RemoteActionService,
      context,
    );
  }

  // A timer runs only after all promise callbacks that are already waiting, so chains of resolved
  // promises are through by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  it('goes on after a restart, once the working state is there', async () => {
    const tracked = new TrackedTours(MORNING);
    const service = start(tracked);
    await settle();
    // The tour is tracked already, but without the published state nothing may be watched.
    expect(background.callbacks.size).toBe(0);
    // The check runs at the very moment the status changes: the watcher must be there before the
    // service calls itself initialized. The condition skips the earlier status that a
    // `BehaviorSubject` hands out on subscribing.
    service.initializeStatus$.subscribe((status) => {
      if (status === InitializeStatus.INITIALIZED) expect(background.callbacks.size).toBe(1);
    });
    tracked.load();
    await vi.waitFor(() => expect(service.initializeStatus$.value).toBe(InitializeStatus.INITIALIZED));
  });

  it('keeps one watcher for as long as a tour is under way, whatever comes together', async () => {
    const tracked = new TrackedTours();
    const service = start(tracked);
    tracked.load();
    await settle();
    // None of these is awaited, so the three starts and `initialize` overlap. Together they may
    // lead to one watcher only.
    void service.startGPSTrackingForTour(MORNING);
    void service.startGPSTrackingForTour(MORNING);
    void service.startGPSTrackingForTour(EVENING);
    await service.initialize();
    await settle();
    expect([background.watches.length, background.callbacks.size]).toEqual([1, 1]);

    // Evening is still under way, so the watcher must outlive the end of Morning.
    await service.stopGPSTrackingForTour(MORNING);
    await settle();
    expect(background.callbacks.size).toBe(1);
    // Again without waiting: the last call decides, and with both tours stopped no watcher may be
    // left over from the start in between.
    void service.stopGPSTrackingForTour(EVENING);
    void service.startGPSTrackingForTour(EVENING);
    void service.stopGPSTrackingForTour(EVENING);
    await settle();
    expect(background.callbacks.size).toBe(0);

    await service.startGPSTrackingForTour(MORNING);
    await settle();
    expect(background.callbacks.size).toBe(1);
    // No `settle` follows, so the watcher has to be gone once the promise of `reset` is fulfilled.
    await service.reset();
    expect(background.callbacks.size).toBe(0);
  });

  it('reports each position once for each tour, in their order', async () => {
    const tracked = new TrackedTours(MORNING, EVENING);
    start(tracked);
    tracked.load();
    await settle();
    // An error without a position adds no action: the two positions that follow, for two tours
    // each, make the four expected ones.
    background.tell(undefined, new Error('no fix'));
    background.tell({ latitude: 47.5, longitude: 7.6, accuracy: 5, time: 1000 });
    background.tell({ latitude: 47.6, longitude: 7.6, accuracy: 5, time: 2000 });
    await vi.waitFor(() => expect(queued).toHaveLength(4));
    // Positions come first in the order, then the tours as they were put into the set: 7 before 3.
    expect(
      queued.map(({ data, longLabel }) => [data?.['loctstamp'], data?.['tourkezid'], longLabel]),
    ).toEqual([
      [1000, 7, 'Morning'],
      // Not among the tours of the device any more.
      [1000, undefined, undefined],
      [2000, 7, 'Morning'],
      [2000, undefined, undefined],
    ]);
    expect(queued[0]).toMatchObject({
      endpoint: 'logposition',
      cachable: true,
      fifo: false,
      hideInDayProtocol: true,
      data: { latitude: 47.5, longitude: 7.6, accuracy: 5, provider: 'GPSTrackService' },
    });
    // Even the two actions for the same position need keys of their own.
    expect(new Set(queued.map(({ data }) => data?.['actionkey'])).size).toBe(4);
  });

  it('tells the user once that the device refuses positions, and goes on as soon as it gives them', async () => {
    const told: unknown[] = [];
    const tell = (error: unknown) => void told.push(error);
    // What the service throws for the user arrives here as an unhandled rejection. The function is
    // kept in `tell` because `off` removes only the same one.
    process.on('unhandledRejection', tell);
    const { permissions } = geolocation;
    // Taken away before the service starts, so that its first attempt already meets the refusal.
    geolocation.permissions = undefined;
    const tracked = new TrackedTours(MORNING);
    const service = start(tracked, undefined, { 'kezmc.location.enforcelocationactive': true });
    tracked.load();
    // A refusal must not keep the service from becoming initialized.
    await vi.waitFor(() => expect(service.initializeStatus$.value).toBe(InitializeStatus.INITIALIZED));
    // Publishing the state again gives occasion for another attempt, which must not tell the user
    // a second time.
    tracked.load();
    await settle();
    expect(told).toEqual([expect.objectContaining({ message: LocationError.LOCATION_MUST_BE_ACTIVATED })]);

    geolocation.permissions = permissions;
    // The same service goes on at the next publication of the state, without a restart.
    tracked.load();
    await settle();
    expect(background.callbacks.size).toBe(1);
    process.off('unhandledRejection', tell);
  });

  describe('without a network', () => {
    let backend: Backend;
    // A day in seconds, far more than the hour that the test lets pass on the faked clock.
    beforeAll(async () => void (backend = await startBackend({ accessTokenSeconds: 86_400 })));
    afterAll(() => backend.close());

    it('keeps an hour of the way, which then reaches the server whole and in order', async () => {
      vi.spyOn(console, 'log').mockReturnValue();
      // Only these are faked. `setImmediate` stays real, so that requests to the backend can
      // proceed while the clock stands still.
      vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
      const device = new OutboxDevice(backend);
      const outbox = device.start();
      const tracked = new TrackedTours(MORNING);
      start(tracked, outbox);
      tracked.load();
      device.isConnected$.next(false);
      await vi.advanceTimersByTimeAsync(10_000);

      // 360 positions, one every 10 seconds, make 3600 seconds. The latitude grows with the index,
      // from 47 to 47.359, so it tells each position and its place in the order.
      const way = Array.from({ length: 360 }, (_, index) => index);
      for (const index of way) {
        // `Date.now()` follows the faked clock, so each position is 10 seconds younger than the
        // one before.
        background.tell({ latitude: 47 + index / 1000, longitude: 7.6, accuracy: 5, time: Date.now() });
        await vi.advanceTimersByTimeAsync(10_000);
      }
      // Both sides count: nothing was dropped from the outbox, and nothing reached the server
      // while offline.
      expect(outbox.remoteActions$.value).toHaveLength(way.length);
      expect(backend.actions).toEqual([]);

      // The loop below ends once the outbox holds no actions. While it transmits, the loop only
      // yields to real input and output; otherwise it moves the clock on by a second.
      device.isConnected$.next(true);
      // Requests take real time, which only the pauses between the runs may skip.
      while (outbox.remoteActions$.value?.length)
        if (outbox.isTransmitting$.value) await new Promise(setImmediate);
        else await vi.advanceTimersByTimeAsync(1000);
      // Comparing the whole list finds a position that is lost, sent twice or out of order.
      expect(backend.actions.map(({ body }) => body['latitude'])).toEqual(
        way.map((index) => 47 + index / 1000),
      );
    });
  });
});
