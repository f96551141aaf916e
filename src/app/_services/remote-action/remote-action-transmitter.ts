import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { RemoteAction } from '../../_model/remote-action/remote-action';
import { isDict, isString } from '../../_util/functions/values';
import type { KEZAction } from '../action-interpreter/kez-action';
import { AuthenticationService } from '../authentication/authentication.service';
import { CommunicationService } from '../communication/communication.service';
import type { ServerRequest } from '../communication/server-request';
import { LoggingService } from '../logging/logging.service';
import { AfterSendActions } from './after-send-actions';
import { RemoteActionDaoService } from './remote-action-dao.service';
import { RemoteActionLists } from './remote-action-lists';
import { SentFiles } from './sent-files';

const NAME = 'RemoteActionTransmitter';

/** Not kept after sending: large contents, and what identifies the device. */
const DROPPED_MEMBERS = ['image', 'options', 'tokenid', 'regId', 'reqType'];

export interface TransmissionResult {
  sent: number;
  /** The last failure. */
  failure?: { error: unknown };
}

/** Sends the waiting actions one after the other, in runs of which only one may go on at a time. */
@Injectable({ providedIn: 'root' })
export class RemoteActionTransmitter {
  /** What the replies ask for. */
  readonly actionEvent$ = new Subject<KEZAction>();
  /** After each action that has left the outbox. */
  readonly sent$ = new Subject<void>();

  /** The actions that this run tried and that still wait: it tries none twice. */
  private tried = new Set<number>();
  private isFifoWaiting = false;
  /**
   * Tried without success, in this or an earlier run, though their order does not matter. They come after all
   * others: one that the server refuses each time would else hold back for good what was queued after it.
   */
  private readonly postponed = new Set<number>();

  constructor(
    private readonly logger: LoggingService,
    private readonly communication: CommunicationService,
    private readonly authentication: AuthenticationService,
    private readonly outbox: RemoteActionDaoService,
    private readonly lists: RemoteActionLists,
    private readonly files: SentFiles,
    private readonly afterSendActions: AfterSendActions,
  ) {}

  /** Sends an action past the outbox and gives the reply's body. */
  async sendNow(action: RemoteAction): Promise<unknown> {
    const request = await this.communication.getServerRequest(action);
    const { url, headers, body, httpMethod, filesToDelete } = request;
    const useTimeout = !action.forceDisableTimeout;
    const reply = await this.communication.sendRequest(url, headers, body, httpMethod, useTimeout);
    await this.afterSendActions.run(action.afterSendActions ?? [], reply);
    await this.files.addToDeleteFiles(filesToDelete, action.pi_delayFilesDeletion);
    return reply;
  }

  /** After a failure only actions whose order does not matter follow. */
  async run(maxAttempts: number): Promise<TransmissionResult> {
    const result: TransmissionResult = { sent: 0 };
    this.tried = new Set();
    this.isFifoWaiting = false;
    for (let attempts = 0; attempts < maxAttempts; attempts++) {
      const action = await this.next(result.failure !== undefined);
      if (!action) break;
      if (!(await this.authentication.isAuthenticated())) {
        this.logger.log(NAME, '- Abort processing remote actions because user is not authenticated any more');
        break;
      }
      try {
        if (await this.transmit(action)) result.sent++;
      } catch (error) {
        this.logger.warn(NAME, '- error while executing remote action inner', action.endpoint, error);
        this.isFifoWaiting ||= !!action.fifo && this.tried.has(idOf(action));
        result.failure = { error };
      }
    }
    return result;
  }

  /** Whether an action waits that has not been tried yet and that no failed one holds back. */
  async hasUntriedActions(): Promise<boolean> {
    const next = await this.outbox.getNextRemoteAction(this.isFifoWaiting, [
      ...this.tried,
      ...this.postponed,
    ]);
    return next !== undefined;
  }

  /** For when waiting actions were deleted: their ids are given again. */
  forgetFailures(): void {
    this.postponed.clear();
  }

  private async next(nonFifo: boolean): Promise<RemoteAction | undefined> {
    const tried = [...this.tried];
    const next = await this.outbox.getNextRemoteAction(nonFifo, [...tried, ...this.postponed]);
    return next ?? this.outbox.getNextRemoteAction(nonFifo, tried);
  }

  /** False when nothing could be sent, which counts as no failure where the order does not matter. */
  private async transmit(action: RemoteAction): Promise<boolean> {
    const id = idOf(action);
    this.tried.add(id);
    if (!action.fifo) this.postponed.add(id);
    const request = await this.buildRequest(action);
    if (!request) return false;

    const { url, headers, body, httpMethod, filesToDelete } = request;
    const reply = await this.communication.sendRequest(url, headers, body, httpMethod, false);
    if (isDict(reply) && isString(reply['data']) && reply['data'])
      this.actionEvent$.next({ type: 'action', target: reply['data'] });

    action.executionTimestamp = Date.now();
    for (const member of DROPPED_MEMBERS) delete action.data?.[member];
    await this.lists.moveToSent(action);
    this.tried.delete(id);
    this.postponed.delete(id);
    await this.files.addToDeleteFiles(filesToDelete, action.pi_delayFilesDeletion);
    await this.afterSendActions.run(action.afterSendActions, reply);
    this.sent$.next();
    return true;
  }

  /** Writes into the action, which was read for this attempt only: the next one starts from the stored row. */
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
