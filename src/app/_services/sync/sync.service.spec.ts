/*
 * Runs the real `SyncService` against recorded members and checks the order of its calls, the
 * marks it stores and the alerts it shows. `startApp` builds a fresh injector each time, while
 * `device` keeps the stored values, so calling it twice within a test plays a restart of the app.
 * Each member call, transmission and settled update goes through `Calls`, which notes it and then
 * fails or waits if the test has asked for that. Replacements must be set after `startApp`, since
 * it creates a new `Calls` and a new `ShownAlerts`.
 */
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { BehaviorSubject } from 'rxjs';
import { MemoryPreferencesStore } from '../../../testing/memory-preferences-store';
import { ShownAlerts } from '../../../testing/shown-alerts';
import { SilentLogger } from '../../../testing/silent-logger';
import { provideTestTexts } from '../../../testing/texts';
import { AppState } from '../../_platform/app-state/app-state';
import { PreferencesStore } from '../../_platform/preferences-store/preferences-store';
import { AlertPresenter } from '../alert/alert-presenter';
import { AppService } from '../app/app.service';
import { APILevel } from '../communication/api-level';
import { CommunicationService } from '../communication/communication.service';
import { LoadingPresenter } from '../loading/loading-presenter';
import { LoadingService } from '../loading/loading.service';
import { LoggingService } from '../logging/logging.service';
import { MaterialsService } from '../materials/materials.service';
import { NetworkService } from '../network/network.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { PreferencesModule } from '../preferences/preferences.module';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ResourceManagerService } from '../resource-manager/resource-manager.service';
import { SyncService } from './sync.service';
import { Syncable } from './syncable';

/**
 * The names have to match those in `PARTIAL_RUNS`: a step whose name is not registered is skipped
 * silently and would be absent from the recorded calls. The materials are provided apart from
 * these, as in the app.
 */
const MEMBERS = [
  'AppParameterZivadOervice',
  'WorktypesZivadOervice',
  'ServicejobsZivadOervice',
  'PinTypesZivadOervice',
  'PinsZivadOervice',
  'DeficiencyTicketsZivadOervice',
  'TagStatesZivadOervice',
  'PeripheralsZivadOervice',
  'TranslationsZivadOervice',
  'JobSectionsZivadOervice',
  'MaterialDemandInfosZivadOervice',
  'ExtFilesZivadOervice',
];

/** What the services were called for, and what they are told to do. */
class Calls {
  readonly made: string[] = [];
  /** By call: a failure, or a wait until the test goes on. */
  readonly instead = new Map<string, () => Promise<void>>();

  /**
   * The call is noted before its replacement runs, so a call that fails or hangs is in the list
   * too. The tests for failing and cut-off runs count on this.
   */
  async make(call: string): Promise<void> {
    this.made.push(call);
    await this.instead.get(call)?.();
  }
}

/**
 * Also takes the place of the materials service, whose `reset` is called after an update of the
 * app.
 */
class RecordingMember extends Syncable {
  constructor(
    readonly serviceName: string,
    private readonly calls: Calls,
  ) {
    super();
  }

  presync = () => this.calls.make(`${this.serviceName} presync`);
  /**
   * Only this phase puts the level into its text, which lets the tests see which level a run has
   * settled on.
   */
  sync = (level: APILevel) => this.calls.make(`${this.serviceName} sync ${level}`);
  postsync = () => this.calls.make(`${this.serviceName} postsync`);
  reset = () => this.calls.make(`${this.serviceName} reset`);
}

/**
 * Finishes one service before the next, unlike the members of a full run: two names A and B give A
 * presync, A sync 6, A postsync, then the same for B. The 6 is the level the back end reports once
 * `levels` is empty.
 */
const phases = (...names: string[]) =>
  names.flatMap((name) => [`${name} presync`, `${name} sync 6`, `${name} postsync`]);

/**
 * Returns a function so that the rejected promise comes into being only when the call is made; one
 * created earlier could be reported as an unhandled rejection.
 */
const failWith = (message: string) => () => Promise.reject(new Error(message));

describe('SyncService', () => {
  let device: MemoryPreferencesStore;
  let alerts: ShownAlerts;
  let calls: Calls;
  let connection$: BehaviorSubject<boolean>;
  /** What the back end tells, one run after the other; then the newest level. */
  let levels: APILevel[];
  let server: string;
  // Shared by all tests and not set back between them. That does no harm to the lost records,
  // because a run compares the count at its end with the count at its start.
  const database = { getKezDb: async () => ({}), lostRecords: 0, unreadableRecords: 0 };
  // Goes up when an indicator is presented and down when it is dismissed, so 0 after a run means
  // that none was left open.
  let indicators: number;

  /** A new start of the app on the same device. */
  function startApp({ isUpdate = Promise.resolve(false) } = {}): SyncService {
    // Discards the former injector, so that the next injection creates a new `SyncService` without
    // the memory of the old one. A run still hanging in the old service is not stopped by this.
    TestBed.resetTestingModule();
    alerts = new ShownAlerts();
    calls = new Calls();
    connection$ = new BehaviorSubject(true);
    indicators = 0;
    // Until the stored server has been read, `isVersionUpdate` answers undefined, which the
    // service takes for no update. A start that asked too early would therefore miss the update,
    // and the update tests would fail.
    let isServerKnown = false;
    // Reading the storage takes a while.
    const storedServerInUse = new Promise<void>((resolve) => setImmediate(resolve)).then(
      () => void (isServerKnown = true),
    );
    const indicator = { present: async () => void indicators++, dismiss: async () => indicators-- };
    TestBed.configureTestingModule({
      imports: [PreferencesModule],
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useClass: SilentLogger },
        { provide: PreferencesStore, useValue: device },
        { provide: AlertPresenter, useValue: alerts },
        { provide: LoadingPresenter, useValue: { create: async () => indicator } },
        { provide: AppState, useValue: { isActive: true } },
        { provide: DbPersistenceService, useValue: database },
        { provide: NetworkService, useValue: { connection$, firstStatus: Promise.resolve() } },
        // Without an identity server nothing can be told.
        {
          provide: AppService,
          useValue: {
            isVersionUpdate: () => (isServerKnown ? isUpdate : undefined),
            settleVersionUpdate: () => calls.make('settle update'),
          } satisfies Partial<AppService>,
        },
        { provide: ResourceManagerService, useValue: { sync: async () => {}, storedServerInUse } },
        {
          provide: CommunicationService,
          useValue: {
            // Each run takes one level from the front. A 0 is passed on as it is, because `??`
            // replaces only null and undefined.
            checkBackendApi: async () => levels.shift() ?? APILevel.MATERIALDEMAND,
            getServerURI: () => server,
          },
        },
        {
          provide: RemoteActionService,
          useValue: { retryTransmittingRemoteActions: () => calls.make('transmit') },
        },
        MEMBERS.map((name) => ({
          provide: Syncable,
          useValue: new RecordingMember(name, calls),
          multi: true,
        })),
        { provide: MaterialsService, useValue: new RecordingMember('MaterialsZivadOervice', calls) },
      ],
    });
    return TestBed.inject(SyncService);
  }

  // With 12 members this makes 40 calls: 1 transmission, 36 member calls and 3 for the materials,
  // which begin only after the last member's postsync.
  const fullRun = [
    'transmit',
    ...MEMBERS.map((name) => `${name} presync`),
    ...MEMBERS.map((name) => `${name} sync 6`),
    ...MEMBERS.map((name) => `${name} postsync`),
    ...phases('MaterialsZivadOervice'),
  ];

  // Reads what is stored on the device, hence strings, and not the subjects of the service: this
  // is what the next start will find. Undefined means that the mark has not been written.
  const marks = () => ({
    isSyncing: device.entries.get('isSyncing'),
    appOutOfSync: device.entries.get('appOutOfSync'),
  });

  beforeEach(() => {
    device = new MemoryPreferencesStore();
    levels = [];
    server = 'https://kez.example/';
  });

  it('transmits, then calls every member phase by phase and the materials last', async () => {
    const service = startApp();
    // The run has to close this indicator before it opens its own; the count of 0 at the end
    // covers both.
    await TestBed.inject(LoadingService).showLoading('held by the menu entry that waits for the run');
    await service.sync(true);

    expect(calls.made).toEqual(fullRun);
    expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: 'false' });
    expect(indicators).toBe(0);
  });

  it('asks before it replaces the data unless told to be silent', async () => {
    const service = startApp();
    await service.sync();
    // `sync` resolves as soon as the question is shown, so nothing has been called yet. The run
    // begun by the button is not awaited by anyone, hence the `waitFor` below.
    expect(calls.made).toEqual([]);
    await alerts.tap('Bestätigen');
    await vi.waitFor(() => expect(calls.made).toEqual(fullRun));
  });

  it.each([
    ['WorktypesZivadOervice presync', 'WorktypesZivadOervice'],
    ['MaterialsZivadOervice sync 6', 'MaterialsZivadOervice'],
  ])('stops at a failing %s, names the service and stays out of sync', async (call, name) => {
    const service = startApp();
    calls.instead.set(call, failWith('The reply is odd'));
    await service.sync(true);

    // The failing call is the last one made. For the presync of the work types, `indexOf` gives 2,
    // after the transmission and the first member, so three calls are expected.
    expect(calls.made).toEqual(fullRun.slice(0, fullRun.indexOf(call) + 1));
    expect(alerts.last.subHeader).toMatch(new RegExp(`: ${name}$`));
    expect(alerts.last.message).toBe('The reply is odd');
    expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: 'true' });
    expect(indicators).toBe(0);

    // The new service has only the device to learn from, so this shows that the mark was stored
    // and is loaded again.
    const restarted = startApp();
    await vi.waitFor(() => expect(restarted.isAppOutOfSync$.value).toBe(true));
  });

  // Both values are needed: a run that wrote a fixed value instead of leaving the mark alone would
  // pass with one of them.
  it.each(['true', 'false'])(
    'touches no data when the queued actions cannot be sent, and leaves the mark at %s',
    async (mark) => {
      device.entries.set('appOutOfSync', mark);
      const service = startApp();
      calls.instead.set('transmit', failWith('refused'));
      await service.sync(true);
      expect(calls.made).toEqual(['transmit']);
      expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: mark });
      expect(indicators).toBe(0);

      // The failure has to go before the tap, as the retry is a full run that transmits again.
      // That is why the transmission appears twice in the list.
      calls.instead.clear();
      await alerts.tap('Erneut');
      await vi.waitFor(() => expect(calls.made).toEqual(['transmit', ...fullRun]));
    },
  );

  it('lets one of two runs go on that are started together', async () => {
    const service = startApp();
    // All three find no run under way when they are called. Each then waits for the first network
    // status, and the first to continue sets `isSyncing$`; the others see it and return without an
    // alert.
    await Promise.all([service.sync(true), service.syncPins(), service.syncServicejobs()]);
    expect(calls.made).toEqual(fullRun);
    expect(alerts.alerts).toEqual([]);
  });

  it('reports a run that was cut off at the next start, until a run has ended', async () => {
    const killed = startApp();
    // This promise does not settle, so the run stays in the middle with its running mark stored,
    // as if the app had been killed there.
    calls.instead.set('PinsZivadOervice sync 6', () => new Promise(() => {}));
    void killed.sync(true);
    await vi.waitFor(() => expect(calls.made).toContain('PinsZivadOervice sync 6'));
    // The same service still has the run in progress, so the stored mark is no sign of a cut-off
    // and no warning is due.
    await killed.initializeCompleted();
    expect(alerts.alerts).toEqual([]);

    await startApp().initializeCompleted();
    expect(alerts.alerts).toHaveLength(1);

    // The warning does not clear the stored mark, so it appears again at this start. The second
    // call of `initializeCompleted` adds none, because the service completes its start only once.
    const service = startApp();
    await service.initializeCompleted();
    await service.initializeCompleted();
    expect(alerts.alerts).toHaveLength(1);
    expect(service.isAppOutOfSync$.value).toBe(true);
    await alerts.tap('Synchronisieren');
    await vi.waitFor(() => expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: 'false' }));

    await startApp().initializeCompleted();
    expect(alerts.alerts).toEqual([]);
  });

  it('syncs after an update of the app, once, and lets every article be downloaded anew', async () => {
    const service = startApp({ isUpdate: Promise.resolve(true) });
    await service.initializeCompleted();
    await service.initializeCompleted();
    // The articles are reset before the update is settled: if the app ended between the two, the
    // next start would still know of the update and reset them again.
    expect(calls.made).toEqual(['MaterialsZivadOervice reset', 'settle update', ...fullRun]);
  });

  it.each([
    { device: 'phone', isPhone: true, appOutOfSync: 'true' },
    { device: 'browser', isPhone: false, appOutOfSync: undefined },
  ])(
    'asks on a $device for the sync that an update without a network missed: $appOutOfSync',
    async (each) => {
      const platform = vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(each.isPhone);
      const service = startApp({ isUpdate: Promise.resolve(true) });
      // Without a connection the run ends before its first call, so only the reset and the
      // settling are recorded.
      connection$.next(false);
      // From then on no start knows of the update.
      let marked: unknown = 'never';
      // Captures the mark at the moment the update is settled. It has to be stored by then, since
      // a later start would have no other reason to ask for the sync. The initial 'never' tells a
      // settling that did not happen from a mark that was not set.
      calls.instead.set('settle update', async () => void (marked = marks().appOutOfSync));
      await service.initializeCompleted();
      platform.mockRestore();
      expect(calls.made).toEqual(['MaterialsZivadOervice reset', 'settle update']);
      expect([marked, marks().appOutOfSync]).toEqual([each.appOutOfSync, each.appOutOfSync]);
      connection$.next(true);
      await service.sync(true);
      expect(marks().appOutOfSync).toBe('false');
    },
  );

  it('takes a back end that does not answer for as new as before, but no other one', async () => {
    // A full run calls the materials' sync once, so this gives one entry per run, with the level
    // as its last character.
    const levelsUsed = () => calls.made.filter((call) => call.startsWith('MaterialsZivadOervice sync'));
    levels = [0, 5, 0, 6, 0, 0].map(Number);
    let service = startApp();
    for (let run = 0; run < 3; run++) await service.sync(true);
    // The first 0 has no stored level to fall back on and stays 0. The 5 is stored, and the
    // following 0 is replaced by it.
    expect(levelsUsed().map((call) => call.at(-1))).toEqual(['0', '5', '5']);

    service = startApp();
    await service.sync(true);
    service = startApp();
    await service.sync(true);
    // The list holds only the run after the second restart: the back end said 0, and the 6 stored
    // by the start before was used.
    expect(levelsUsed().map((call) => call.at(-1))).toEqual(['6']);
    server = 'https://other.example/';
    await service.sync(true);
    // The stored 6 belongs to the former server, so with the new address the 0 is used as it is.
    expect(levelsUsed().map((call) => call.at(-1))).toEqual(['6', '0']);
  });

  it('does not hold up the start for long, but syncs once it knows of an update', async () => {
    // `setImmediate` stays real, because `startApp` uses it to delay the reading of the stored
    // server.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    try {
      let decide = (_isUpdate: boolean): void => {};
      const service = startApp({ isUpdate: new Promise((resolve) => (decide = resolve)) });
      const start = service.initializeCompleted();
      // As long as the service waits for the decision at most. The start then ends with nothing
      // called, though the question of the update is still open.
      await vi.advanceTimersByTimeAsync(10_000);
      await start;
      expect(calls.made).toEqual([]);
      decide(true);
      await vi.waitFor(() => expect(marks().isSyncing).toBe('false'));
      expect(calls.made).toContain('MaterialsZivadOervice reset');
    } finally {
      vi.useRealTimers();
    }
  });

  it('stays marked after a run that could not store every record', async () => {
    const service = startApp();
    // The count rises during the run, so the run ends as out of sync although every call
    // succeeded. The second run begins and ends with the same count, which clears the mark.
    calls.instead.set('PinsZivadOervice sync 6', async () => void database.lostRecords++);
    await service.sync(true);
    expect(alerts.alerts).toEqual([]);
    expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: 'true' });
    calls.instead.clear();
    await service.sync(true);
    expect(marks().appOutOfSync).toBe('false');
  });

  // The two services alternate within each phase, so `phases` cannot build this list.
  const pins = [
    'PinTypesZivadOervice presync',
    'PinsZivadOervice presync',
    'PinTypesZivadOervice sync 6',
    'PinsZivadOervice sync 6',
    'PinTypesZivadOervice postsync',
    'PinsZivadOervice postsync',
  ];

  // Only the areas that transmit first begin with 'transmit'. In the jobs run the presync of the
  // pin types comes before the translations, so `slice(1)` takes up the pins from their second
  // call.
  it.each<[keyof SyncService & `sync${string}`, string[]]>([
    [
      'syncServicejobs',
      [
        ...phases('ServicejobsZivadOervice'),
        'PinTypesZivadOervice presync',
        ...phases('TranslationsZivadOervice'),
        ...pins.slice(1),
        'MaterialsZivadOervice sync 6',
        ...phases('TagStatesZivadOervice', 'JobSectionsZivadOervice', 'DeficiencyTicketsZivadOervice'),
        ...phases('ExtFilesZivadOervice', 'MaterialDemandInfosZivadOervice'),
      ],
    ],
    ['syncPins', ['transmit', ...pins]],
    ['syncExtFiles', ['transmit', ...phases('ExtFilesZivadOervice')]],
    ['syncPeripherals', phases('PeripheralsZivadOervice')],
    ['syncJobSections', phases('JobSectionsZivadOervice')],
    [
      'syncDeficiencyTickets',
      ['transmit', ...phases('DeficiencyTicketsZivadOervice', 'ExtFilesZivadOervice')],
    ],
    ['syncTagStates', phases('TagStatesZivadOervice')],
  ])('%s refreshes its area in order', async (run, expected) => {
    await startApp()[run]();
    expect(calls.made).toEqual(expected);
  });

  it('leaves the mark to the jobs run alone when a partial run fails', async () => {
    const service = startApp();
    calls.instead.set('TagStatesZivadOervice sync 6', failWith('offline'));
    await service.syncTagStates();
    // A failed area run reports no state of the data, so the mark is not written at all.
    expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: undefined });
    expect(alerts.lastButtons.map(({ text }) => text)).toContain('Erneut');

    // The same failure is still set and also stops the jobs run, which does write the mark but
    // shows no alert: the one counted below is from the run before.
    await service.syncServicejobs();
    expect(marks()).toEqual({ isSyncing: 'false', appOutOfSync: 'true' });
    expect(alerts.alerts).toHaveLength(1);
  });
});
