import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action';
import { isDict, isString } from '../../_util/functions/values';
import type { KEZAction } from '../../_model/kez-action';
import { AuthenticationService } from '../authentication/authentication.service';
import { CommunicationService } from '../communication/communication.service';
import { HttpFailure } from '../communication/http-failure';
import type { ServerRequest } from '../communication/server-request';
import { LoggingService } from '../logging/logging.service';
import { AwaitedRequest } from './awaited-request';
import { NetworkService } from '../network/network.service';
import { LateData } from './late-data';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionLists } from './remote-action-lists';
import { SentFiles } from './sent-files';

const NAME = 'RemoteActionTransmitter';

/** Not kept after sending: large contents, and what identifies the device. */
const DROPPED_MEMBERS = ['image', 'options', 'tokenid', 'regId', 'reqType'];

class TransmissionRun {
  /** The actions that were tried and still wait: none is tried twice. */
  readonly tried = new Set<number>();
  hasSent = false;
  /** Later actions whose order matters have to wait, too. */
  isFifoWaiting = false;
  /** The last one. */
  failure?: { error: unknown };
}

/** Sends the waiting actions one after the other, in runs of which only one may go on at a time. */
@Injectable({ providedIn: 'root' })
export class RemoteActionTransmitter {
  /** What the replies ask for. */
  readonly actionEvent$ = new Subject<KEZAction>();
  /** Starts an action and returns at once; installed by the action interpreter. */
  executeAction?: (action: KEZAction) => Promise<void>;
  readonly awaitedRequest = new AwaitedRequest();

  private lastRun = new TransmissionRun();
  /**
   * Tried without success, in this or an earlier run, though their order does not matter; the longest untried one
   * first. They come after all others: one that the server refuses each time would else hold back for good what
   * was queued after it.
   */
  private readonly postponed = new Set<number>();

  constructor(
    private readonly logger: LoggingService,
    private readonly communication: CommunicationService,
    private readonly authentication: AuthenticationService,
    private readonly outbox: RemoteActionDaoService,
    private readonly lists: RemoteActionLists,
    private readonly files: SentFiles,
    private readonly lateData: LateData,
    private readonly network: NetworkService,
  ) {}

  /** Sends an action past the outbox and gives the reply's body. */
  async sendNow(action: RemoteAction): Promise<unknown> {
    const request = await this.communication.getServerRequest(action);
    const { url, headers, body, httpMethod, filesToDelete } = request;
    const useTimeout = !action.forceDisableTimeout;
    const reply = await this.communication.sendRequest(url, headers, body, httpMethod, useTimeout);
    await this.runAfterSendActions(action, reply);
    await this.files.addToDeleteFiles(filesToDelete, action.pi_delayFilesDeletion);
    return reply;
  }

  /** After a failure only actions whose order does not matter follow. */
  async run(maxAttempts: number): Promise<Readonly<TransmissionRun>> {
    const run = (this.lastRun = new TransmissionRun());
    for (let attempts = 0; attempts < maxAttempts; attempts++) {
      const action = await this.next(run);
      if (!action || this.awaitedRequest.isStopped) break;
      if (!(await this.authentication.isAuthenticated())) {
        this.logger.log(NAME, '- Abort processing remote actions because user is not authenticated any more');
        break;
      }
      try {
        await this.transmit(action, run);
      } catch (error) {
        if (this.awaitedRequest.isStopped) break;
        this.logger.warn(NAME, '- error while executing remote action inner', action.endpoint, error);
        if (this.isOutOfReach(error)) this.postponed.delete(idOf(action));
        run.isFifoWaiting ||= !!action.fifo && run.tried.has(idOf(action));
        run.failure = { error };
      }
    }
    return run;
  }

  /**
   * Whether another run may soon send something that the last one did not try. While nothing gets through, only the
   * actions count that a postponed one held back.
   */
  async hasUntriedActions(): Promise<boolean> {
    const { tried, hasSent, isFifoWaiting } = this.lastRun;
    if (isFifoWaiting && !hasSent) return false;
    const except = [...tried, ...(hasSent ? [] : this.postponed)];
    return (await this.nextExcept(except, isFifoWaiting)) !== undefined;
  }

  private async next({ tried, failure }: TransmissionRun): Promise<RemoteAction | undefined> {
    const later = [...this.postponed];
    for (;;) {
      const next = await this.nextExcept([...tried, ...later], failure !== undefined);
      if (next || !later.length) return next;
      later.shift();
    }
  }

  /** Nothing whose order matters overtakes a report that is held back. */
  private async nextExcept(ids: readonly number[], nonFifo: boolean): Promise<RemoteAction | undefined> {
    const except = [...ids, ...this.lateData.heldBack];
    const next = await this.outbox.getNextRemoteAction(nonFifo, except);
    const isHeldBack = next && this.lateData.isHeldBackReport(idOf(next));
    return isHeldBack ? this.outbox.getNextRemoteAction(true, except) : next;
  }

  private async transmit(action: RemoteAction, run: TransmissionRun): Promise<void> {
    const id = idOf(action);
    run.tried.add(id);
    this.postponed.delete(id);
    if (!action.fifo) this.postponed.add(id);
    const request = await this.buildRequest(action);
    if (!request) return;

    const { url, headers, body, httpMethod, filesToDelete } = request;
    const reply = await this.awaitedRequest.send(() =>
      this.communication.sendRequest(url, headers, body, httpMethod, false),
    );
    if (isDict(reply) && isString(reply['data']) && reply['data'])
      this.actionEvent$.next({ type: 'action', target: reply['data'] });

    action.executionTimestamp = Date.now();
    for (const member of DROPPED_MEMBERS) delete action.data?.[member];
    await this.lists.moveToSent(action);
    run.hasSent = true;
    run.tried.delete(id);
    this.postponed.delete(id);
    await this.files.addToDeleteFiles(filesToDelete, action.pi_delayFilesDeletion);
    await this.runAfterSendActions(action, reply);
  }

  /** Says nothing about the action, which keeps its place: the way of a tour arrives in its order. */
  private isOutOfReach(error: unknown): boolean {
    return !this.network.connection$.value && !(error instanceof HttpFailure);
  }

  /** Hands them the members of a reply that reports success. */
  private async runAfterSendActions({ afterSendActions }: RemoteAction, reply: unknown): Promise<void> {
    const results = isDict(reply) && reply['procstate'] === 'OK' ? reply : {};
    for (const action of afterSendActions) {
      if (this.executeAction)
        await this.executeAction({ ...action, params: { ...action.params, ...results } });
      else this.logger.error(NAME, '- no function to execute actions, lost:', action.target);
    }
  }

  /**
   * Absent when it cannot be built, which counts as no failure where the order does not matter. Writes into the
   * action, which was read for this attempt only: the next one starts from the stored row.
   */
  private async buildRequest(action: RemoteAction): Promise<ServerRequest | undefined> {
    try {
      return await this.communication.getServerRequest(action);
    } catch (error) {
      this.logger.error(NAME, '- could not build the request of', action.endpoint, error);
      if (action.fifo) {
        this.logger.log(NAME, '- trying to execute not fifo marked remote actions in the queue');
        throw error;
      }
      this.logger.log(NAME, '- Failed remote action was not fifo relevant. Continue to process as normal');
      return undefined;
    }
  }
}

function idOf({ id = 0 }: RemoteAction): number {
  return id;
}
