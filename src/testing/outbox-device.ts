/*
 * Plays a phone on which the app's outbox runs, is killed and starts again. Databases,
 * preferences, files and notifications belong to OutboxDevice and outlive each start, while the
 * process, the background plugin and the injector are made new. Calls to SQL, preferences and HTTP
 * pass through the gate of the current Process, which can leave them hanging forever and so plays
 * a kill at any step. Requests go on to the real backend through TestHttp, which adds the lost
 * connection, a shorter timeout and a count of open requests. Tests steer all this through the
 * device's public fields.
 */
import { importProvidersFrom, Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { DeviceInfo } from '@capacitor/device';
import { BehaviorSubject, Subject } from 'rxjs';
import type {
  BackgroundFetchEvent,
  BatchAnswer,
  BatchResult,
  NOXBackgroundFetchPlugin,
} from '../../plugins/nox-background-fetch/src';
import type { Backend } from '../../tools/backend/backend.ts';
import { AppState } from '../app/_platform/app-state/app-state';
import { BackgroundFetch } from '../app/_platform/background-fetch/background-fetch';
import { Http } from '../app/_platform/http/http';
import type { HttpReply, HttpRequest } from '../app/_platform/http/http-messages';
import { WebHttp } from '../app/_platform/http/web-http';
import { LocalNotifications } from '../app/_platform/local-notifications/local-notifications';
import { PreferencesStore } from '../app/_platform/preferences-store/preferences-store';
import { SQLiteService } from '../app/_platform/sqlite/sqlite.service';
import { AppService } from '../app/_services/app/app.service';
import { AuthenticationService } from '../app/_services/authentication/authentication.service';
import { BadgesModule } from '../app/_services/badges/badges.module';
import { CommunicationModule } from '../app/_services/communication/communication.module';
import { CommunicationService } from '../app/_services/communication/communication.service';
import { FileManagerService } from '../app/_services/file-manager/file-manager.service';
import { LoggingService } from '../app/_services/logging/logging.service';
import { NetworkService } from '../app/_services/network/network.service';
import { PersistenceModule } from '../app/_services/persistence/persistence.module';
import { PreferencesModule } from '../app/_services/preferences/preferences.module';
import { PushNotificationsModule } from '../app/_services/push-notifications/push-notifications.module';
import { CachedFifoRemoteActionService } from '../app/_services/remote-action/cached-fifo-remote-action.service';
import { RemoteActionModule } from '../app/_services/remote-action/remote-action.module';
import { authorizationFor, configFor } from './backend-access';
import { MemoryPreferencesStore } from './memory-preferences-store';
import { DatabaseFiles, MemorySQLiteService } from './memory-sqlite';
import { Process } from './process';
import { SilentLogger } from './silent-logger';
import { provideTestTexts } from './texts';

export const DEVICE_TOKEN = 'secret-device-token';

/** Tests need not wait a quarter of an hour for a request that hangs. */
class TestHttp extends WebHttp {
  /**
   * Keeps the device and not its values, so a change of patience or connection counts from the
   * next request on, without a new start.
   */
  constructor(private readonly device: OutboxDevice) {
    super();
  }

  override async send(request: HttpRequest): Promise<HttpReply> {
    // Fails before anything is sent, so an offline attempt is not counted in requestsUnderWay.
    if (!this.device.isConnected$.value) throw new Error('Failed to fetch');
    // A timeout set by the caller wins, even 0, because ?? replaces only null and undefined.
    const reply = super.send({ ...request, timeout: request.timeout ?? this.device.patience });
    return this.device.whileUnderWay(reply);
  }
}

/** The phones' side of the plugin, played by the test. */
export class TestBackgroundFetch implements NOXBackgroundFetchPlugin {
  /**
   * Counts the app's own requests for a transmission; events that the test emits are not included.
   */
  triggered = 0;
  /** What the app told after each batch. */
  readonly remaining: number[] = [];
  /** So many further batches are granted. */
  grants = 0;
  /**
   * One handler for each event: a second listener for the same event takes the place of the first.
   */
  private readonly handlers = new Map<BackgroundFetchEvent, () => void>();

  async triggerTransmission(): Promise<void> {
    // Counted first, as emit runs the handler synchronously. Without a listener the count still
    // rises and nothing else happens.
    this.triggered++;
    this.emit('BACKGROUNDEXECUTION');
  }

  emit(event: BackgroundFetchEvent): void {
    this.handlers.get(event)?.();
  }

  async finishedEnterBackgroundRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer> {
    this.remaining.push(result.remainingRemoteActions);
    // Compares before it lowers: with grants = 2 the answers are true, true, false, and grants
    // then stands at -1. Assign a new number for further batches.
    return { finished: false, furtherExecute: this.grants-- > 0 };
  }

  finishedBackgroundProcessingRemoteActionBatchTransmission(result: BatchResult): Promise<BatchAnswer> {
    return this.finishedEnterBackgroundRemoteActionBatchTransmission(result);
  }

  async addListener(event: BackgroundFetchEvent, handler: () => void): Promise<{ remove(): Promise<void> }> {
    this.handlers.set(event, handler);
    return { remove: async () => void this.handlers.delete(event) };
  }
}

/** What lies on a device and around it. Each `start` is a new start of the app, which ends the one before. */
export class OutboxDevice {
  /**
   * Shared by all starts, which is how a restarted app finds what the earlier one stored.
   */
  readonly databases = new DatabaseFiles();
  readonly preferences = new MemoryPreferencesStore();
  /** The texts of the files in the external file area. */
  readonly files = new Map<string, string>();
  readonly logger = new SilentLogger();
  /** Those that the user sees, by id: one with the id of an earlier one takes its place. */
  readonly shownNotifications = new Map<number, string>();
  /**
   * This subject and isConnected$ hold their value across starts: a device that was offline before
   * a restart is offline after it.
   */
  readonly isSignedIn$ = new BehaviorSubject(true);
  readonly isConnected$ = new BehaviorSubject(true);
  /**
   * Has no current value, unlike the two above: an app started later learns nothing of earlier
   * emissions.
   */
  readonly isActive$ = new Subject<boolean>();
  /** Milliseconds after which a hanging request is given up. */
  patience = 10_000;
  backgroundFetch = new TestBackgroundFetch();

  /** Requests without an end yet, also those of an app that was killed. */
  requestsUnderWay = 0;

  /**
   * A first process exists before any start, so that start, switchOff and isKilled need no check
   * for a missing one.
   */
  private process = new Process();
  private readonly authorization: string;

  constructor(private readonly backend: Backend) {
    this.authorization = authorizationFor(backend);
  }

  /**
   * True once more steps were taken than allowed, and at once after switchOff. It tells of the
   * latest start only.
   */
  get isKilled(): boolean {
    return this.process.isKilled;
  }

  get notifications(): string[] {
    return [...this.shownNotifications.values()];
  }

  async whileUnderWay<T>(request: Promise<T>): Promise<T> {
    // Raised before the first await, so the request counts as soon as send was called. The finally
    // lowers it after failures too. As the gate lies outside TestHttp, the request of a killed app
    // still runs to its end here, though its answer never reaches that app.
    this.requestsUnderWay += 1;
    try {
      return await request;
    } finally {
      this.requestsUnderWay -= 1;
    }
  }

  /** Ends the app, which else would go on during the next tests. */
  switchOff(): void {
    // Code that already runs is not interrupted: the app stops at its next gated step, which never
    // settles.
    this.process.kill();
  }

  /**
   * A gated call takes two steps, one before it happens and one before its result arrives. With
   * start(3) the first call uses steps 1 and 2, the second happens after step 3, and its result is
   * lost at step 4. With start(2) the second call would not happen at all.
   */
  start(stepsToLive = Infinity): CachedFifoRemoteActionService {
    // The old process must die before the new one takes its place, since afterwards nothing here
    // refers to it and its app would go on writing to the shared storage.
    this.process.kill();
    this.process = new Process(stepsToLive);
    // Must be replaced before surroundings() runs, which hands it to the app. Grants and counts
    // start afresh, so a test sets grants after start and reads this field again.
    this.backgroundFetch = new TestBackgroundFetch();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        importProvidersFrom(
          BadgesModule,
          CommunicationModule,
          PersistenceModule,
          PreferencesModule,
          PushNotificationsModule,
          RemoteActionModule,
        ),
        ...this.surroundings(),
      ],
    });
    // The configuration with the backend's address is published before the caller gets the service
    // to work with.
    this.get(CommunicationService).serverConfig$.next(configFor(this.backend.url));
    return this.get(CachedFifoRemoteActionService);
  }

  /**
   * Asks the injector of the latest start. A service fetched before a restart still belongs to the
   * old app and hangs at its next gated call.
   */
  get<T>(type: Type<T> | (abstract new (...args: never[]) => T)): T {
    return TestBed.inject<T>(type);
  }

  /**
   * Called once for each start, as the gates bind to the process that is current at that moment.
   * Only SQL, preferences and HTTP are gated; file access, notifications and logging take no steps
   * and must not be counted in stepsToLive. A test that uses this.preferences directly goes round
   * the gate too.
   */
  private surroundings(): Provider[] {
    return [
      { provide: LoggingService, useValue: this.logger },
      {
        provide: SQLiteService,
        useValue: new MemorySQLiteService(this.databases, (engine) => this.process.gate(engine)),
      },
      { provide: PreferencesStore, useValue: this.process.gate(this.preferences) },
      { provide: Http, useValue: this.process.gate(new TestHttp(this)) },
      {
        provide: AuthenticationService,
        useValue: {
          authenticationState: this.isSignedIn$,
          isAuthenticated: async () => this.isSignedIn$.value,
          // The same header for the device's whole life; refreshToken reports success without
          // changing it.
          getAuthorizationHeader: () => this.authorization,
          setIdentityServer: () => {},
          refreshToken: async () => true,
        } satisfies Partial<AuthenticationService>,
      },
      {
        provide: AppService,
        useValue: {
          getTokenId: async () => DEVICE_TOKEN,
          getDeviceInfo: async () => ({ platform: 'web' }) as DeviceInfo,
          getBuildNumber: async () => '1',
          getPackageName: async () => 'app',
          getAppVersion: async () => '1',
        } satisfies Partial<AppService>,
      },
      {
        provide: NetworkService,
        useValue: { connection$: this.isConnected$ } satisfies Partial<NetworkService>,
      },
      { provide: AppState, useValue: { isActive: true, changes$: this.isActive$ } satisfies AppState },
      {
        provide: BackgroundFetch,
        useValue: new BackgroundFetch(this.backgroundFetch),
      },
      {
        provide: LocalNotifications,
        useValue: {
          isAllowed: async () => true,
          askForPermission: async () => {},
          // Without an id the number of shown notifications serves as one: 0 for the first, 1 for
          // the second.
          show: async (_title, body, id = this.shownNotifications.size) =>
            void this.shownNotifications.set(id, body),
        } satisfies LocalNotifications,
      },
      {
        provide: FileManagerService,
        useValue: {
          // An unknown path gets a fallback text and does not fail.
          getFile: async (path) => this.files.get(path) ?? '',
          deleteFile: async (path) => void this.files.delete(path),
          deleteDataFile: async (path) => void this.files.delete(path),
        } satisfies Partial<FileManagerService>,
      },
    ];
  }
}
