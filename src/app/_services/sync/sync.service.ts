import { Inject, Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { AppState } from '../../_platform/app-state/app-state';
import { isDict } from '../../_util/functions/values';
import { NOXUtils } from '../../_util/nox-utils';
import { AlertService } from '../alert/alert.service';
import { AppService } from '../app/app.service';
import { APILevel, convertToValidApiLevel } from '../communication/api-level';
import { CommunicationService } from '../communication/communication.service';
import { LeftOutRecords } from '../data/left-out-records';
import { ErrorService } from '../error-handler/error.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoadingService } from '../loading/loading.service';
import { LoggingService } from '../logging/logging.service';
import { MaterialsService } from '../materials/materials.service';
import { NetworkService } from '../network/network.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { KeyValuePersistenceService } from '../persistence/key-value-persistence.service';
import { PreferencesService } from '../preferences/preferences.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ResourceManagerService } from '../resource-manager/resource-manager.service';
import { loadedText } from '../texts/texts';
import { PARTIAL_RUNS, phaseByPhase, RunStep, runSteps, StepFailure } from './run-steps';
import { Syncable } from './syncable';

/** How a run ended. */
interface Outcome {
  /** Whether the device's data are incomplete now; absent after a run that did not do its work. */
  outOfSync?: boolean;
  /** Tells the user, once the run is over: the alert's button may start the next one. */
  report?: () => Promise<void>;
}

/** What the back end last told of its level, and which one it was. */
const LAST_LEVEL_KEY = 'lastApiLevel';

/** Milliseconds for which the start of the app waits to learn whether it was updated. */
const LONGEST_DECISION = 10_000;

/** So many of the records that were left out are named to the user; the log has all. */
const NAMED_RECORDS = 10;

type Run = (apiLevel: APILevel) => Promise<Outcome>;

/**
 * Refreshes the device's copy of the server data, one run at a time. Nobody who starts a run gets its failure: the
 * user is told, and the mark `isAppOutOfSync$` stays until a later run has done its work.
 */
@Injectable({ providedIn: 'root' })
export class SyncService extends LocalDataService {
  readonly serviceName = 'SyncService';
  readonly isSyncing$ = new BehaviorSubject(false);
  readonly isAppOutOfSync$ = new BehaviorSubject(false);

  /** The members and the materials, by class name. */
  private readonly services: ReadonlyMap<string, Syncable>;
  private startCompleted = false;

  constructor(
    logger: LoggingService,
    @Inject(Syncable) private readonly members: readonly Syncable[],
    /** Not a member: they follow after all members. */
    private readonly materials: MaterialsService,
    private readonly remoteActionService: RemoteActionService,
    private readonly communicationService: CommunicationService,
    private readonly resourceManagerService: ResourceManagerService,
    private readonly networkService: NetworkService,
    private readonly appService: AppService,
    private readonly preferencesService: PreferencesService,
    private readonly persistence: DbPersistenceService,
    private readonly leftOut: LeftOutRecords,
    private readonly keyValues: KeyValuePersistenceService,
    private readonly appState: AppState,
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
    private readonly loadingService: LoadingService,
    private readonly translate: TranslateService,
  ) {
    super(logger);
    this.services = new Map([...members, materials].map((service) => [service.serviceName, service]));
  }

  /** Asks first unless `silent`, and then ends when the question is shown. */
  async sync(silent = false): Promise<void> {
    if (silent) return this.doSync(this.fullRun);
    await this.alertService.show({
      title: await this.text('COMMON.SYNC.TITLE'),
      message: await this.text('COMMON.SYNC.MESSAGE'),
      confirm: await this.text('COMMON.SYNC.CONFIRM'),
      onConfirm: this.startFullRun,
    });
  }

  /** The jobs and everything that hangs on them. Shows no alert when it fails. */
  async syncServicejobs(): Promise<void> {
    if (this.isSyncing$.value) {
      this.logger.log(this.serviceName, 'Syncing in progress do no trigger a syncServicejobs');
      return;
    }
    await this.doSync(async (apiLevel) => {
      await runSteps(PARTIAL_RUNS.servicejobs, this.services, apiLevel);
      return { outOfSync: false };
    });
  }

  async syncPins(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.pins, 'after transmitting');
  }

  async syncExtFiles(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.extFiles, 'after transmitting');
  }

  async syncPeripherals(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.peripherals);
  }

  async syncJobSections(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.jobSections);
  }

  async syncDeficiencyTickets(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.deficiencyTickets, 'after transmitting');
  }

  async syncTagStates(): Promise<void> {
    await this.syncArea(PARTIAL_RUNS.tagStates);
  }

  /** Once per start of the app, though the services may be initialised anew. */
  override async initializeCompleted(): Promise<void> {
    if (this.startCompleted) return;
    this.startCompleted = true;
    await this.reportCutOffRun();
    await this.reportUnreadable();
    await this.resourceManagerService.storedServerInUse;
    const isUpdate = Promise.resolve(this.appService.isVersionUpdate());
    const synced = isUpdate.then((is) => (is ? this.syncAfterUpdate() : undefined));
    synced.catch((error: unknown) =>
      this.logger.error(this.serviceName, '- could not sync after the app update', error),
    );
    const isDecided = await Promise.race([
      isUpdate.then(() => true),
      NOXUtils.wait(LONGEST_DECISION).then(() => false),
    ]);
    if (isDecided) await synced;
  }

  protected async loadLocalData(): Promise<void> {
    this.isAppOutOfSync$.next(!!(await this.preferencesService.getAppOutOfSync()));
  }

  private async syncAfterUpdate(): Promise<void> {
    this.logger.log(this.serviceName, 'Sync app due to app update');
    // The run may not begin, as without a network, and no later start knows of the update. Browsers tell of one each hour.
    if (Capacitor.isNativePlatform()) await this.setOutOfSync(true);
    await this.materials.reset();
    await this.appService.settleVersionUpdate();
    await this.sync(true);
    this.logger.log(this.serviceName, 'app update sync finished');
  }

  /** The stored mark stays until a later run ends, so that the warning comes again. */
  private async reportCutOffRun(): Promise<void> {
    // A run under way has the same mark; it may also end while the mark is read.
    const wasSyncing = this.isSyncing$.value;
    const isMarked = await this.preferencesService.getIsSyncing();
    if (!isMarked || wasSyncing || this.isSyncing$.value) return;
    await this.setOutOfSync(true);
    await this.errorService.showWarningAlert(
      await this.text('COMMON.SYNC.ERROR-SYNC-INTERRUPTED-MESSAGE'),
      undefined,
      { confirmTitle: await this.text('COMMON.SYNC.TITLE'), confirmFunc: this.startFullRun },
    );
  }

  /** A synchronisation brings back what came from the server. */
  private async reportUnreadable(): Promise<void> {
    const keys = [...this.keyValues.unreadableKeys];
    const { unreadableRecords } = this.persistence;
    if (!keys.length && !unreadableRecords) return;
    this.logger.warn(this.serviceName, '- started without', keys, 'and', unreadableRecords, 'records');
    await this.setOutOfSync(true);
    await this.errorService.showWarningAlert(
      await this.text('COMMON.SYNC.UNREADABLE-DATA-MESSAGE'),
      undefined,
      { confirmTitle: await this.text('COMMON.SYNC.TITLE'), confirmFunc: this.startFullRun },
    );
  }

  private async doSync(run: Run): Promise<void> {
    // Until then every network counts as missing.
    await this.networkService.firstStatus;
    if (!this.networkService.connection$.value) {
      this.logger.warn(this.serviceName, 'Cannot sync without internet connection');
      await this.alertService.show({
        title: await this.text('SERVICE.SYNC.NO-CONNECTION.TITLE'),
        message: await this.text('SERVICE.SYNC.NO-CONNECTION.MESSAGE'),
      });
      this.logger.log(this.serviceName, '- abort sync because of missing connectivity');
      return;
    }
    // Nothing may wait between this test and the mark, or two runs could start together.
    if (this.isSyncing$.value) {
      this.logger.log(this.serviceName, '- abort sync because a sync is already in process');
      return;
    }
    this.isSyncing$.next(true);
    const { outOfSync, report } = await this.runMarked(run);
    await this.settle(outOfSync);
    await report?.();
  }

  private async runMarked(run: Run): Promise<Outcome> {
    try {
      await this.persistence.getKezDb();
      await this.preferencesService.setIsSyncing(true);
      await this.resourceManagerService.sync(APILevel.UNKNOWN);
      const lostBefore = this.persistence.lostRecords;
      this.leftOut.take();
      const outcome = await run(await this.findApiLevel());
      return this.persistence.lostRecords === lostBefore ? outcome : { ...outcome, outOfSync: true };
    } catch (error) {
      this.logger.error(this.serviceName, '- error while doing sync callback', error);
      return { outOfSync: true };
    }
  }

  /** A back end that does not answer for once is as new as before: lists of newer ones would be emptied. */
  private async findApiLevel(): Promise<APILevel> {
    const level = await this.communicationService.checkBackendApi();
    const server = this.communicationService.getServerURI();
    if (level !== APILevel.UNKNOWN) {
      await this.preferencesService.storeValue(LAST_LEVEL_KEY, { server, level });
      return level;
    }
    const last = await this.preferencesService.getValue(LAST_LEVEL_KEY);
    return isDict(last) && last['server'] === server ? convertToValidApiLevel(last['level']) : level;
  }

  /** The running mark goes last: an app that is killed in between finds a run that was cut off. */
  private async settle(outOfSync: boolean | undefined): Promise<void> {
    try {
      if (outOfSync !== undefined) await this.setOutOfSync(outOfSync);
      await this.preferencesService.setIsSyncing(false);
    } catch (error) {
      this.logger.error(this.serviceName, '- could not store how the sync ended', error);
    } finally {
      this.isSyncing$.next(false);
    }
  }

  private async setOutOfSync(outOfSync: boolean): Promise<void> {
    this.isAppOutOfSync$.next(outOfSync);
    await this.preferencesService.setAppOutOfSync(outOfSync);
  }

  private readonly startFullRun = (): void => void this.doSync(this.fullRun);

  /** The indicator stays until the end of the run is stored: who closes the app then has not cut it off. */
  private readonly fullRun: Run = async (apiLevel) => {
    const outcome = await this.runFully(apiLevel);
    const report = async () => {
      await this.loadingService.dismissLoading().catch(this.logIndicator);
      await outcome.report?.();
    };
    return { ...outcome, report };
  };

  private readonly runFully: Run = async (apiLevel) => {
    try {
      await this.showLoading();
      this.logger.log(this.serviceName, 'Transmit Remote Actions before syncing.');
      try {
        await this.remoteActionService.retryTransmittingRemoteActions();
      } catch (error) {
        return this.notStarted(error);
      }
      this.logger.log(this.serviceName, 'No more local Remote Actions stored - start syncing');
      await this.syncServices(apiLevel);
      return await this.done();
    } catch (error) {
      return this.failed(error);
    }
  };

  private async syncServices(apiLevel: APILevel): Promise<void> {
    const steps = [...phaseByPhase(this.members), ...phaseByPhase([this.materials])];
    await runSteps(steps, this.services, apiLevel);
  }

  private async syncArea(steps: readonly RunStep[], when?: 'after transmitting'): Promise<void> {
    await this.doSync(async (apiLevel) => {
      try {
        if (when) await this.remoteActionService.retryTransmittingRemoteActions();
        await runSteps(steps, this.services, apiLevel);
        return await this.done();
      } catch (error) {
        return this.notStarted(error);
      }
    });
  }

  /** What the back end sends in a way that nobody can read would be no better after another run. */
  private async done(): Promise<Outcome> {
    const leftOut = this.leftOut.take();
    if (!leftOut.length) return { outOfSync: false };
    const message = await this.text('COMMON.SYNC.LEFT-OUT-MESSAGE');
    const names = new Error(shortList(leftOut));
    return { outOfSync: false, report: () => this.errorService.showWarningAlert(message, names) };
  }

  private async notStarted(error: unknown): Promise<Outcome> {
    const message = await this.text('COMMON.SYNC.ERROR-PRESYNC-MESSAGE');
    const cause = error instanceof StepFailure ? error.cause : error;
    this.logger.error(this.serviceName, message, cause);
    const retry = { confirmTitle: await this.text('COMMON.SYNC.RETRY'), confirmFunc: this.startFullRun };
    return { report: () => this.errorService.showWarningAlert(message, cause, retry) };
  }

  private async failed(error: unknown): Promise<Outcome> {
    const [name, cause] = error instanceof StepFailure ? [error.serviceName, error.cause] : ['', error];
    const message = `${await this.text('COMMON.SYNC.ERROR-MESSAGE')}: ${name}`;
    this.logger.error(this.serviceName, message, cause);
    return { outOfSync: true, report: () => this.errorService.showWarningAlert(message, cause) };
  }

  private async showLoading(): Promise<void> {
    if (!this.appState.isActive) return;
    try {
      // Whoever started the run may wait for it under an indicator of their own.
      await this.loadingService.dismissLoading();
      await this.loadingService.showLoading();
    } catch (error) {
      this.logIndicator(error);
    }
  }

  /** The run itself does not depend on it. */
  private readonly logIndicator = (error: unknown): void =>
    this.logger.warn(this.serviceName, '- the loading indicator failed', error);

  private text(key: string): Promise<string> {
    return loadedText(this.translate, key);
  }
}

function shortList(names: readonly string[]): string {
  return [...names.slice(0, NAMED_RECORDS), ...(names.length > NAMED_RECORDS ? ['…'] : [])].join(', ');
}
