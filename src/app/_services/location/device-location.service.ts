/*
 * Finds the position of the device once, ahead of need or as a watch, under the permission policy
 * that the app parameters carry. A single question first takes what a running PositionAhead can
 * offer; otherwise it checks the permissions and calls locate. Both watches pass the same check
 * before they start. A broken policy rejects with the message of a LocationError, whereas a search
 * that fails or takes too long gives undefined, so callers can go on without a position.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { AppParameter } from '../../_model/app-parameter';
import {
  BackgroundGeolocation,
  type BackgroundLocationCallback,
} from '../../_platform/background-geolocation/background-geolocation';
import {
  Geolocation,
  type LocationGrade,
  type LocationPermissions,
  type PositionCallback,
} from '../../_platform/geolocation/geolocation';
import { NOXUtils } from '../../_util/nox-utils';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { LocationError } from './location-error';
import type { DevicePosition, LocationService } from './location.service';
import { PositionAhead } from './position-ahead';

/**
 * These defaults apply where the parameters give no number.
 */
const DEFAULT_GPS_TIMEOUT_MS = 10_000;
const DEFAULT_MAX_AGE_MS = 10_000;
const DEFAULT_DISTANCE_FILTER_M = 2000;
/** A user who only closes the question is asked once more. */
const MAX_PERMISSION_REQUESTS = 2;
const NOTIFICATION_TEXTS = 'SERVICE.LOCATION-SERVICE.BACKGROUND-WATCH-POSITION.NOTIFICATION';

/**
 * Screens must share one instance, because the look-ahead and the count of those who want it live
 * here.
 */
@Injectable({ providedIn: 'root' })
export class DeviceLocationService implements LocationService {
  readonly providerName = 'DeviceLocationService';
  /**
   * Set while at least one screen wants it, and dropped with the last.
   */
  private ahead: PositionAhead | undefined;
  /** How many want `ahead`: a form may lie over a wizard. */
  private screensAhead = 0;

  constructor(
    private readonly logger: LoggingService,
    private readonly appParameterService: AppParameterService,
    private readonly geolocation: Geolocation,
    private readonly backgroundGeolocation: BackgroundGeolocation,
    private readonly translate: TranslateService,
  ) {}

  async getCurrentLocation(): Promise<DevicePosition | undefined> {
    // The promise is tested, not its result: a recent miss is an answer too and returns undefined
    // without a new search. Only when the look-ahead has nothing to offer does the caller go
    // through the check and a search of its own.
    const ahead = this.ahead?.answer;
    if (ahead) return ahead;
    await this.checkRequiredPermissions(this.appParameters);
    return this.locate();
  }

  get searchUnderWay(): Promise<DevicePosition | undefined> | undefined {
    return this.ahead?.search;
  }

  /**
   * Later screens join the existing look-ahead, and each start renews the time it may last. The
   * maximum age is fixed when it is created, while the check and locate read the parameters anew.
   * The returned function lowers the shared count and must be called exactly once.
   */
  lookAhead(): () => void {
    this.ahead ??= new PositionAhead(
      () => this.checkRequiredPermissions(this.appParameters),
      () => this.locate(),
      this.maximumAge,
    );
    this.ahead.start();
    this.screensAhead++;
    return () => {
      // With two screens the first end goes from 2 to 1 and returns; the second reaches 0 and
      // stops the search.
      if (--this.screensAhead) return;
      this.ahead?.stop();
      this.ahead = undefined;
    };
  }

  private get maximumAge(): number {
    // An age of 0 is a valid setting, and ?? keeps it where || would put the default in its place.
    return this.appParameters?.getNumberParameter('kezmc.location.maxage') ?? DEFAULT_MAX_AGE_MS;
  }

  private async locate(): Promise<DevicePosition | undefined> {
    const parameters = this.appParameters;
    const enableHighAccuracy = parameters?.getBooleanParameter('kezmc.location.enablehighaccuracy') ?? false;
    const timeout = parameters?.getNumberParameter('kezmc.location.waittimeout') ?? DEFAULT_GPS_TIMEOUT_MS;
    const { maximumAge } = this;
    this.log(
      '- Requested GPS Coordinates with high accuracy:',
      enableHighAccuracy,
      'timeout:',
      timeout,
      'maxAge:',
      maximumAge,
    );
    // The own limit lies a tenth above the one given to the device, 11000 ms for 10000, so that a
    // device which keeps its time-out can report it first.
    try {
      // Some devices never answer, whatever the time-out they were given.
      const { coords, timestamp } = await NOXUtils.addTimeoutToPromise(
        this.geolocation.getCurrentPosition({ enableHighAccuracy, timeout, maximumAge }),
        Math.floor(1.1 * timeout),
      );
      const position = {
        latitude: coords.latitude,
        longitude: coords.longitude,
        accuracy: coords.accuracy,
        altitude: coords.altitude ?? undefined,
        altitude_accuracy: coords.altitudeAccuracy ?? undefined,
        timestamp,
      };
      this.log('- Current coordinates: ', position);
      return position;
    } catch (error) {
      // Refusals and other errors of the device end here as well; the logged error tells which it
      // was.
      this.logger.warn(
        this.providerName,
        '- Run into timeout after',
        timeout,
        'milliseconds - continue without gps coordinates',
        error,
      );
      return undefined;
    }
  }

  async startWatchingPosition(callback: PositionCallback): Promise<string> {
    await this.checkRequiredPermissions(this.appParameters);
    return this.geolocation.watchPosition(callback);
  }

  async stopWatchingPosition(handle: string | undefined): Promise<void> {
    if (handle !== undefined) await this.geolocation.clearWatch(handle);
  }

  async startBackgroundWatchingPosition(callback: BackgroundLocationCallback): Promise<string> {
    // Read once, so that the check and the distance filter follow the same parameters even if new
    // ones arrive while the user is being asked.
    const parameters = this.appParameters;
    await this.checkRequiredPermissions(parameters);
    // Both texts are awaited before the watcher is added, since the notice is handed over together
    // with it.
    return this.backgroundGeolocation.addWatcher(
      {
        notificationTitle: await loadedText(this.translate, `${NOTIFICATION_TEXTS}.TITLE`),
        notificationMessage: await loadedText(this.translate, `${NOTIFICATION_TEXTS}.MESSAGE`),
        distanceFilter:
          parameters?.getNumberParameter('kezmc.location.track.distance-filter') ?? DEFAULT_DISTANCE_FILTER_M,
      },
      callback,
    );
  }

  async stopBackgroundWatchingPosition(handle: string | undefined): Promise<void> {
    if (handle === undefined) return;
    // Not awaited, so a failed removal is only logged and never reaches the caller.
    this.backgroundGeolocation
      .removeWatcher(handle)
      .catch((error: unknown) =>
        this.logger.warn(this.providerName, '- could not remove the background watcher', error),
      );
  }

  /** Read anew each time, so that a download of the parameters takes effect at once. */
  private get appParameters(): AppParameter | undefined {
    return this.appParameterService.appParameters$.value;
  }

  /**
   * Without enforcement the device is not even asked for its permissions. The precise grade is
   * required only if precision and high accuracy are both set; either one alone is content with
   * the coarse grade.
   */
  private async checkRequiredPermissions(parameters: AppParameter | undefined): Promise<void> {
    const isSet = (key: string) => parameters?.getBooleanParameter(`kezmc.location.${key}`) ?? false;
    const isEnforced = isSet('enforcelocationactive');
    const mustBePrecise = isSet('enforcedlocationmustbeprecise');
    this.log('- Enforce GPS must be active', isEnforced, '; enforced GPS must be precise', mustBePrecise);
    if (!isEnforced) return;
    const permissions = await this.geolocation.checkPermissions().catch(failInactive);
    if (mustBePrecise && isSet('enablehighaccuracy')) await this.checkHighAccurracyPermission(permissions);
    else await this.checkGeneralPermission(permissions);
  }

  private checkHighAccurracyPermission(permissions: LocationPermissions): Promise<void> {
    return this.checkGrade('location', permissions);
  }

  private checkGeneralPermission(permissions: LocationPermissions): Promise<void> {
    return this.checkGrade('coarseLocation', permissions);
  }

  /**
   * Granted passes without a question and denied fails without one. From prompt the user is asked
   * at counts 0 and 1; an answer to the second still counts, because the state is tested before
   * the limit.
   */
  private async checkGrade(grade: LocationGrade, permissions: LocationPermissions): Promise<void> {
    let state = permissions[grade];
    for (let requests = 0; state !== 'granted'; requests++) {
      if (state === 'denied' || requests === MAX_PERMISSION_REQUESTS)
        throw new Error(LocationError.LOCATION_MUST_BE_ALLOWED);
      state = (await this.geolocation.requestPermission(grade).catch(failInactive))[grade];
    }
  }

  private log(...values: unknown[]): void {
    this.logger.log(this.providerName, ...values);
  }
}

/** The device tells its permissions only while its location services are on. */
function failInactive(cause: unknown): never {
  // The message has to be the enum value, as the error handler recognises these failures by it;
  // the original error stays available as the cause.
  throw new Error(LocationError.LOCATION_MUST_BE_ACTIVATED, { cause });
}
