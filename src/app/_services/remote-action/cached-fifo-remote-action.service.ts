/*
 * Takes in actions, stores those that may wait and sends them in runs. A stored action makes the
 * scheduler ask the platform for a window through the hand-off; the window calls back into
 * `transmitBatch`, which passes sign-in check and mutex and lets the transmitter do one run. The
 * end of each run schedules the next if something is left. Callers that need everything sent loop
 * over such runs with `flush`. Sign-in, a returning network and the end of a wait for late data
 * also schedule a run.
 */
import { Injectable } from '@angular/core';
import { Mutex } from 'async-mutex';
import { BehaviorSubject, Observable } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action';
import { AppState } from '../../_platform/app-state/app-state';
import { BackgroundFetch } from '../../_platform/background-fetch/background-fetch';
import type { KEZAction } from '../../_model/kez-action';
import { AuthenticationService } from '../authentication/authentication.service';
import { BadgesService } from '../badges/badges.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { NetworkService } from '../network/network.service';
import type { DbTarget } from '../persistence/db-target';
import type { Resetable } from '../reset/resetable';
import { BackgroundHandOff } from './background-hand-off';
import { LateData } from './late-data';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionLists } from './remote-action-lists';
import { RemoteActionTransmitter } from './remote-action-transmitter';
import { RemoteActionService } from './remote-action.service';
import { SentFiles } from './sent-files';
import { TransmissionFailureNotification } from './transmission-failure-notification';
import { TIMES, TransmissionScheduler } from './transmission-scheduler';
import { TransmittedRemoteActionDaoService } from './transmitted-remote-action-dao.service';

/**
 * Stands in when `maxTransmission` is not at least 1, so that 0, a negative number or NaN cannot
 * stop the sending altogether.
 */
const DEFAULT_MAX_TRANSMISSION = 15;

/**
 * Queued actions lie in a table until the server has accepted them. They are sent in runs, oldest first; this
 * class decides when a run may go on and what follows from its outcome.
 */
@Injectable({ providedIn: 'root' })
export class CachedFifoRemoteActionService
  extends LocalDataService
  implements RemoteActionService, Resetable
{
  readonly serviceName = 'CachedFifoRemoteActionService';
  readonly remoteActions$: BehaviorSubject<RemoteAction[] | undefined>;
  readonly transmittedRemoteActions$: BehaviorSubject<RemoteAction[] | undefined>;
  readonly isTransmitting$ = new BehaviorSubject(false);
  readonly actionEvent$: Observable<KEZAction>;

  /** Until the application parameters are loaded. */
  maxTransmission = 5;
  enableLocalNotification = true;
  minimumAge = 300_000;
  holdBackFilesDays = 30;

  /**
   * Keeps runs apart from each other and from `clear`. It cannot be entered twice: code that runs
   * inside it would wait for itself if it awaited `transmitBatch` or `clear`.
   */
  private readonly transmitMutex = new Mutex();
  private readonly scheduler: TransmissionScheduler;
  private readonly handOff: BackgroundHandOff;

  constructor(
    logger: LoggingService,
    private readonly lists: RemoteActionLists,
    outbox: RemoteActionDaoService,
    private readonly sentLog: TransmittedRemoteActionDaoService,
    private readonly transmitter: RemoteActionTransmitter,
    private readonly lateData: LateData,
    private readonly files: SentFiles,
    private readonly notification: TransmissionFailureNotification,
    private readonly badges: BadgesService,
    private readonly authentication: AuthenticationService,
    backgroundFetch: BackgroundFetch,
    private readonly network: NetworkService,
    appState: AppState,
  ) {
    super(logger);
    this.remoteActions$ = lists.waiting$;
    this.transmittedRemoteActions$ = lists.sent$;
    this.actionEvent$ = transmitter.actionEvent$;
    this.handOff = new BackgroundHandOff(logger, backgroundFetch.plugin, {
      // When the phone may stop the app, nothing order-relevant waits for late data while the
      // batch runs; in other windows the usual waiting applies.
      transmitBatch: (isLeaving) =>
        isLeaving ? lateData.hurry(() => this.transmitLastBatch()) : this.transmitBatch(),
      remaining: () => this.remoteActions$.value?.length ?? 0,
    });
    this.scheduler = new TransmissionScheduler(logger, {
      isRunning: () => this.isTransmitting$.value,
      transmit: () => this.handOff.triggerTransmission(),
      hasNetwork: () => network.connection$.value,
    });
    // State that is already known arrives during the subscription itself, so the scheduler has to
    // exist before these lines.
    authentication.authenticationState.subscribe((isSignedIn) => this.onSignIn(isSignedIn));
    network.connection$.subscribe((isConnected) => isConnected && this.scanSoon());
    appState.changes$.subscribe((isActive) => isActive && this.readLists());
  }

  async sendRemoteAction(action: RemoteAction, within?: DbTarget): Promise<unknown> {
    // Here the caller gets the server's reply or error. A cachable action ends with undefined as
    // soon as it is stored, and its later fate shows only in the lists.
    if (!action.cachable) return this.sendNow(action);
    this.logger.log(this.serviceName, '- Saving remote action', action.endpoint);
    const id = await this.lists.add(action, within);
    if (action.lateData) {
      const complete = async () => {
        const start = performance.now();
        await this.lateData.complete(id, action);
        this.scanSoon(performance.now() - start);
      };
      // Inside a transaction the row may still be rolled back, so completing it begins after the
      // commit. The caller does not wait for it in either case.
      if (within) within.afterCommit(() => void complete());
      else void complete();
    }
    this.scheduler.scanForRemoteActions(TIMES.SOON);
    return undefined;
  }

  /** Also waits for a run that is under way, and goes on where the platform grants no further batch. */
  async retryTransmittingRemoteActions(): Promise<void> {
    this.logger.log(this.serviceName, 'External Component triggered a retry of transmitting.');
    // Comes before the hurry, which would send held-back reports without their late data.
    await this.lateData.whenComplete();
    const transmission = this.lateData.hurry(async () => {
      await this.handOff.triggerTransmission();
      // The window may have ended after a few batches, or with one that was already under way.
      // This sends the rest.
      await this.flush();
    });
    await this.transmitter.awaitedRequest.unlessSilent(transmission);
  }

  /** The user may cancel. Nobody waits for this: it gives up no request that takes long, and later reports get their position. */
  async transmitBeforeSignOut(): Promise<void> {
    this.lateData.releaseReports();
    await this.flush();
  }

  async processRemoteActions(): Promise<void> {
    // One run up to the limit. It rejects if the run failed; what lies beyond the limit goes in a
    // run that is scheduled at its end.
    await this.transmitBatch();
  }

  /** Also while it is being sent: once accepted, it appears among the sent ones. */
  async removeLocalRemoteAction(action: RemoteAction): Promise<void> {
    await this.lists.remove(action);
  }

  setExecuteActionFunction(execute: (action: KEZAction) => Promise<void>): void {
    this.transmitter.executeAction = execute;
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    const clear = async () => {
      await this.lists.clear();
      await this.badges.setCachedRemoteActionsBadge();
    };
    // The stop has to be outside and the mutex inside: the stop makes a hanging request fail,
    // which ends its run and frees the mutex. The other way round, clearing would wait behind that
    // request.
    await this.transmitter.awaitedRequest.stopDuring(() => this.transmitMutex.runExclusive(clear));
  }

  protected async loadLocalData(): Promise<void> {
    this.logger.log(this.serviceName, '- Initializing remote action service');
    // Before the read, so that the published list does not show entries that are about to be
    // deleted.
    await this.sentLog.purgeRemoteActions();
    await this.lists.read();
    this.scanSoon();
  }

  private async sendNow(action: RemoteAction): Promise<unknown> {
    try {
      if (action.fifo) {
        this.logger.log(
          this.serviceName,
          '- Not cachable, but fifo relevant. Flushing cached remote actions',
        );
        // If the flush fails or falls silent, the action is not sent: it would otherwise reach the
        // server ahead of older ones.
        await this.transmitter.awaitedRequest.unlessSilent(this.lateData.hurry(() => this.flush()));
      }
      return await this.transmitter.sendNow(action);
    } catch (error) {
      const message = '- Error while flushing cache and sending non cachable remote action';
      this.logger.error(this.serviceName, message, action.endpoint, error);
      throw error;
    }
  }

  /** Runs until nothing is left that could go now. */
  private async flush(): Promise<void> {
    // Both conditions are needed. A run that sent nothing would only repeat itself, and without
    // untried actions there is nothing to go on with. Three actions at a limit of 2 take two runs.
    // A failed run leaves the loop by its error.
    while ((await this.transmitBatch()) && (await this.transmitter.hasUntriedActions()));
  }

  /** One run. Gives whether it sent anything. */
  private async transmitBatch(): Promise<boolean> {
    if (await this.authentication.isAuthenticated())
      return this.transmitMutex.runExclusive(() => this.transmitNow());
    this.logger.log(
      this.serviceName,
      '- Did not start processing remote actions, as user is not authenticated',
    );
    return false;
  }

  /** Waits for what is held back only for a moment: it would else stay until the user opens the app again. */
  private async transmitLastBatch(): Promise<boolean> {
    // Returns at once after any success, so that the platform can be asked for another batch. The
    // wait comes only when nothing else can go.
    if (await this.transmitBatch()) return true;
    if (!this.lateData.heldBack.length) return false;
    await this.lateData.whenComplete();
    return this.transmitBatch();
  }

  private async transmitNow(): Promise<boolean> {
    this.isTransmitting$.next(true);
    let isRetryDue = true;
    try {
      const isLimited = this.maxTransmission >= 1;
      const run = await this.transmitter.run(isLimited ? this.maxTransmission : DEFAULT_MAX_TRANSMISSION);
      // Before the failure is thrown, as a run can send some actions and fail at another: that
      // progress counts, too.
      if (run.hasSent) this.scheduler.resetRetryDelay();
      this.logger.log(this.serviceName, '- Finished Processing');
      if (run.failure) throw run.failure.error;
      await this.showBadge(undefined);
      // A run without failure may still have tried something in vain, such as an action whose
      // request could not be built. That needs the retry as well.
      isRetryDue = run.tried.size > 0;
      return run.hasSent;
    } catch (error) {
      this.logger.error(this.serviceName, '- Error processing remote actions.', error);
      const waiting = this.remoteActions$.value ?? [];
      await this.showBadge(waiting.length);
      if (this.enableLocalNotification) void this.notification.show(waiting, this.minimumAge);
      throw error;
    } finally {
      await this.files.cleanUp(this.holdBackFilesDays);
      // Cleared before the next run is scheduled, because the scheduler reads this flag through
      // `isRunning`.
      this.isTransmitting$.next(false);
      await this.scheduleNextRun(isRetryDue);
    }
  }

  /**
   * For what was queued during the run, or left at its limit, or held back only for the rest of it; else for what
   * was tried in vain, whoever started the run. Without a network the others would fail, too.
   */
  private async scheduleNextRun(isRetryDue: boolean): Promise<void> {
    try {
      const mayOthersGo = !isRetryDue || this.network.connection$.value;
      // Returns without a retry, as the run for the untried actions decides about that at its own
      // end. If the lookup fails, the code falls through to the retry.
      if (mayOthersGo && (await this.transmitter.hasUntriedActions())) return this.scanSoon();
    } catch (error) {
      this.logger.error(this.serviceName, '- could not look for further remote actions', error);
    }
    if (isRetryDue) this.scheduler.retry();
  }

  private async showBadge(count: number | undefined): Promise<void> {
    try {
      // A failure ends here, since a badge must not turn a successful run into a failed one.
      await this.badges.setCachedRemoteActionsBadge(count);
    } catch (error) {
      this.logger.warn(this.serviceName, '- could not store the badge', error);
    }
  }

  private onSignIn(isSignedIn: boolean): void {
    if (isSignedIn) {
      this.logger.log(this.serviceName, '- Begin scanning for Remote actions soon');
      this.scanSoon();
    } else {
      this.logger.log(this.serviceName, '- Disable Timer when user is logged out');
      this.scheduler.cancel();
    }
  }

  /** @param waited milliseconds that an action has been held back already */
  private scanSoon(waited = 0): void {
    // The time already waited counts towards the delay: whoever was held back longer than
    // `TIMES.SOON` goes without any.
    const delay = Math.max(TIMES.SOON - waited, 0);
    if (this.authentication.authenticationState.value) this.scheduler.scanForRemoteActions(delay);
  }

  /** The day may have changed since the user last looked. */
  private readLists(): void {
    this.lists.read().catch((error: unknown) => {
      this.logger.error(this.serviceName, 'Error loading local remote action: ', error);
    });
  }
}
