/*
 * Runs DeviceLocationService against fake geolocation sources, and LocationErrorHandler against
 * fake system settings. The look-ahead tests use fake timers and count the calls of
 * getCurrentPosition, which shows whether an answer came from memory or from a new search. A table
 * covers the permission policy with its questions to the user, and further tests cover time-outs,
 * refusals and the background watcher.
 */
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { TestBackgroundGeolocation, TestGeolocation } from '../../../testing/test-geolocation';
import { testTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import type { LocationPermissions } from '../../_platform/geolocation/geolocation';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import { DeviceLocationService } from './device-location.service';
import { LocationErrorHandler } from './location-error-handler';

type State = LocationPermissions['location'];

/**
 * Some parameters are given as strings and one as a boolean; both forms have to count as set.
 */
const POLICY = { 'kezmc.location.enforcelocationactive': 'true' };
const PRECISE = { 'kezmc.location.enforcedlocationmustbeprecise': 'true' };
const ACCURATE = { 'kezmc.location.enablehighaccuracy': true };

describe('DeviceLocationService', () => {
  let geolocation: TestGeolocation;
  let background: TestBackgroundGeolocation;

  beforeEach(() => {
    geolocation = new TestGeolocation();
    background = new TestBackgroundGeolocation();
  });
  // Several tests install fake timers, and one left in place would stall whatever waits for real
  // time afterwards.
  afterEach(() => void vi.useRealTimers());

  // Without parameters the subject holds undefined, so no policy applies and the service works
  // with its defaults. The cast suffices because the service reads nothing but appParameters$.
  function serviceWith(parameters?: object): DeviceLocationService {
    const appParameters$ = new BehaviorSubject(parameters && new AppParameter(parameters));
    return new DeviceLocationService(
      new SilentLogger(),
      { appParameters$ } as unknown as AppParameterService,
      geolocation,
      background,
      testTexts(),
    );
  }

  it('knows the position of who asks soon, or that there is none', async () => {
    vi.useFakeTimers();
    const service = serviceWith();
    const find = vi.spyOn(geolocation, 'getCurrentPosition');
    const found = { coords: { latitude: 1, longitude: 2, accuracy: 3 } } as GeolocationPosition;
    find.mockImplementation(async () => ({ ...found, timestamp: Date.now() }));
    const stop = service.lookAhead();
    // Advancing by zero only lets pending promises settle: the first search ends and the next is
    // set for 5000 ms later, half the default age. The question below is therefore answered from
    // memory, with one call in total.
    await vi.advanceTimersByTimeAsync(0);
    expect(await service.getCurrentLocation()).toMatchObject({ latitude: 1 });
    expect(find).toHaveBeenCalledTimes(1);

    find.mockRejectedValue(new Error('no fix'));
    // All searches now fail and are repeated every second, so the last miss is fresh. Knowing that
    // there is none counts as an answer, and asking starts no further search.
    await vi.advanceTimersByTimeAsync(60_000);
    const calls = find.mock.calls.length;
    expect(await service.getCurrentLocation()).toBeUndefined();
    expect(find).toHaveBeenCalledTimes(calls);

    stop();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(find).toHaveBeenCalledTimes(calls);
    // The look-ahead has ended, so this question has to search for itself and finds the position
    // again.
    find.mockImplementation(async () => ({ ...found, timestamp: Date.now() }));
    expect(await service.getCurrentLocation()).toMatchObject({ latitude: 1 });
  });

  it('does not search without a pause when only new positions count', async () => {
    vi.useFakeTimers();
    // An age of 0 is raised to the pause of 1000 ms, and so is the interval between searches.
    const service = serviceWith({ 'kezmc.location.maxage': 0 });
    const coords = { latitude: 1, longitude: 2, accuracy: 3 } as GeolocationCoordinates;
    const find = vi
      .spyOn(geolocation, 'getCurrentPosition')
      .mockImplementation(async () => ({ coords, timestamp: Date.now() }));
    const stop = service.lookAhead();
    // Searches begin at 0, 1000 and so on up to 9000 ms, which makes ten. The last position is 500
    // ms old when asked for, still within the raised age.
    await vi.advanceTimersByTimeAsync(9500);
    expect(find).toHaveBeenCalledTimes(10);
    expect(await service.getCurrentLocation()).toMatchObject({ latitude: 1 });
    expect(find).toHaveBeenCalledTimes(10);
    stop();
  });

  it('goes on looking for a screen while another one lies over it', async () => {
    vi.useFakeTimers();
    const service = serviceWith();
    const find = vi.spyOn(geolocation, 'getCurrentPosition').mockRejectedValue(new Error('no fix'));
    const stop = service.lookAhead();
    await vi.advanceTimersByTimeAsync(0);
    // A second screen comes and goes at once. That lowers the count from two to one, and the
    // search of the first must continue.
    service.lookAhead()();
    const calls = find.mock.calls.length;
    expect(await service.getCurrentLocation()).toBeUndefined();
    expect(find).toHaveBeenCalledTimes(calls);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(find.mock.calls.length).toBeGreaterThan(calls);
    stop();
  });

  it('keeps who goes on at once waiting for a moment only, and has the position for them later', async () => {
    vi.useFakeTimers();
    const found = { coords: { latitude: 1, longitude: 2, accuracy: 3 }, timestamp: 4 } as GeolocationPosition;
    // The position takes 3000 ms, far longer than the 500 ms for which someone asking is kept
    // waiting.
    geolocation.getPosition = () => new Promise((resolve) => setTimeout(() => resolve(found), 3000));
    const service = serviceWith();
    const stop = service.lookAhead();
    const answer = service.getCurrentLocation();
    await vi.advanceTimersByTimeAsync(500);
    expect(await answer).toBeUndefined();
    // Must be read before stop, which drops the look-ahead and with it the reference to its
    // search. The promise itself still settles when the remaining 2500 ms have passed.
    const late = service.searchUnderWay;
    stop();
    await vi.advanceTimersByTimeAsync(2500);
    expect(await late).toMatchObject({ latitude: 1 });
  });

  // Takes the coarse grade first, so states('granted', 'denied') means coarse granted and precise
  // denied.
  const states = (coarseLocation: State, location: State): LocationPermissions => ({
    location,
    coarseLocation,
  });

  // Each row gives its name, the parameters, the permissions the device reports, the user's
  // answers in turn, the expected failure and the grades asked for. Undefined permissions stand
  // for location services that are off. In the last row the state stays at prompt: the service
  // asks at counts 0 and 1, and gives up at 2.
  it.each<
    [string, object | undefined, LocationPermissions | undefined, State[], string | undefined, string[]]
  >([
    ['asks nothing without parameters', undefined, undefined, [], undefined, []],
    ['asks nothing without the policy', { ...PRECISE, ...ACCURATE }, undefined, [], undefined, []],
    ['demands location services', POLICY, undefined, [], 'locationmustbeactivated', []],
    ['takes the coarse grade', POLICY, states('granted', 'denied'), [], undefined, []],
    ['refuses without any grade', POLICY, states('denied', 'denied'), [], 'locationmustbeallowed', []],
    [
      'takes the coarse grade for high accuracy that may be imprecise',
      { ...POLICY, ...ACCURATE },
      states('granted', 'denied'),
      [],
      undefined,
      [],
    ],
    [
      'takes the coarse grade for precision without high accuracy',
      { ...POLICY, ...PRECISE },
      states('granted', 'denied'),
      [],
      undefined,
      [],
    ],
    [
      'demands the precise grade when both are set',
      { ...POLICY, ...PRECISE, ...ACCURATE },
      states('granted', 'denied'),
      [],
      'locationmustbeallowed',
      [],
    ],
    ['asks once', POLICY, states('prompt', 'prompt'), ['granted'], undefined, ['coarseLocation']],
    [
      'asks for the precise grade',
      { ...POLICY, ...PRECISE, ...ACCURATE },
      states('granted', 'prompt'),
      ['denied'],
      'locationmustbeallowed',
      ['location'],
    ],
    [
      'gives up on a user who answers nothing',
      POLICY,
      states('prompt', 'prompt'),
      [],
      'locationmustbeallowed',
      ['coarseLocation', 'coarseLocation'],
    ],
  ])('%s', async (_, parameters, permissions, answers, failure, asked) => {
    geolocation.permissions = permissions;
    geolocation.answers.push(...answers);
    const service = serviceWith(parameters);
    const outcome = service.startWatchingPosition(() => {});
    if (failure) await expect(outcome).rejects.toThrow(failure);
    else expect(geolocation.watches.has(await outcome)).toBe(true);
    // Compared before the further calls below, which may ask the user again.
    expect(geolocation.asked).toEqual(asked);

    // A failing policy must block the single question and the background watch just as it blocks
    // the watch in front, and no request for a position may have reached the device.
    if (!failure) return;
    await expect(service.getCurrentLocation()).rejects.toThrow(failure);
    await expect(service.startBackgroundWatchingPosition(() => {})).rejects.toThrow(failure);
    expect(geolocation.requests).toEqual([]);
  });

  // The last column is the time-out plus a tenth: 10000 gives 11000 and 15000 gives 16500. The
  // second row also shows that a number may come as a string, and that an age of 0 is passed on
  // and not replaced by the default.
  it.each([
    [undefined, { enableHighAccuracy: false, timeout: 10_000, maximumAge: 10_000 }, 11_000],
    [
      { ...ACCURATE, 'kezmc.location.waittimeout': '15000', 'kezmc.location.maxage': 0 },
      { enableHighAccuracy: true, timeout: 15_000, maximumAge: 0 },
      16_500,
    ],
  ])('gives up on a device that never answers (%o)', async (parameters, request, limit) => {
    vi.useFakeTimers();
    geolocation.getPosition = () => new Promise(() => {});
    const settled = vi.fn();
    void serviceWith(parameters).getCurrentLocation().then(settled);
    // One millisecond before the limit nothing may have settled; the next one must bring
    // undefined, not a rejection.
    await vi.advanceTimersByTimeAsync(limit - 1);
    expect(settled).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(settled).toHaveBeenCalledWith(undefined);
    expect(geolocation.requests).toEqual([request]);
  });

  // Even under the policy, a failure of the search itself is no LocationError: once the permission
  // check has passed, it only means that there is no position.
  it('gives no position when the device refuses one', async () => {
    geolocation.getPosition = () => Promise.reject(new Error('denied'));
    expect(await serviceWith(POLICY).getCurrentLocation()).toBeUndefined();
  });

  it('follows the device in the background under a notice in the language of the user', async () => {
    // The expected filter of 2000 is the default used when the parameter gives no number.
    const service = serviceWith({ 'kezmc.location.track.distance-filter': '' });
    const handle = await service.startBackgroundWatchingPosition(() => {});
    expect(background.watches).toEqual([
      {
        notificationTitle: 'Fahrspuraufzeichnung',
        notificationMessage: 'Kez zeichnet aktuell ihre Fahrspur auf.',
        distanceFilter: 2000,
      },
    ]);
    // An undefined handle stands for a watch that never started, and must leave the running one
    // alone.
    await service.stopBackgroundWatchingPosition(undefined);
    expect(background.callbacks.size).toBe(1);
    await service.stopBackgroundWatchingPosition(handle);
    expect(background.callbacks.size).toBe(0);
  });
});

describe('LocationErrorHandler', () => {
  const opened: string[] = [];
  const settings = {
    isAvailable: true,
    // Pushes before the function first yields, so the entry is there as soon as confirmFunc
    // returns, although that gives no promise to wait for.
    openApp: async () => void opened.push('app'),
    openLocation: async () => void opened.push('location'),
    openBluetooth: async () => {},
    openTethering: async () => {},
  };

  it('leads to the setting that is missing, where the device has one', async () => {
    const handler = new LocationErrorHandler(new SilentLogger(), settings);
    for (const message of ['locationmustbeactivated', 'locationmustbeallowed'])
      (await handler.handleError(new Error(message)))?.alert?.confirmFunc?.();
    expect(opened).toEqual(['location', 'app']);
    expect(await handler.handleError(new Error('Broken'))).toBeUndefined();

    // Where settings cannot be opened, the alert must lack the confirm key altogether, not merely
    // hold undefined in it.
    const inBrowser = new LocationErrorHandler(new SilentLogger(), { ...settings, isAvailable: false });
    const result = await inBrowser.handleError(new Error('locationmustbeallowed'));
    expect(result?.alert).toMatchObject({ showExportLog: false });
    expect(result?.alert).not.toHaveProperty('confirm');
  });
});
