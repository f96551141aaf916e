import { Injectable } from '@angular/core';
import { RemoteAction, RemoteActionData } from '../../_model/remote-action';
import { isDict } from '../../_util/functions/values';
import { AuthenticationService } from '../authentication/authentication.service';
import { RemoteActionService } from '../remote-action/remote-action.service';

/** The member of the list element that is no record but asks for the next page. */
const CURSOR = '#nextid';

export interface PagedRequest {
  endpoint: string;
  data?: RemoteActionData | undefined;
  /** Sent with every page, not only with the first. */
  dataOfEachPage?: RemoteActionData | undefined;
  /** For a first reply that is more than the list of records. */
  listOf?: (reply: unknown) => unknown;
}

export interface Page {
  /** What should be the list of records, without the cursor. */
  records: unknown;
  reply: unknown;
  /** What asks for the next page, absent on the last one. */
  nextid: unknown;
}

/** Asks the back end for data at once, past the queue of the user's own actions. */
@Injectable({ providedIn: 'root' })
export class DownloadService {
  constructor(
    private readonly remoteActionService: RemoteActionService,
    private readonly authenticationService: AuthenticationService,
  ) {}

  /** The back end gives data to a signed-in user only. */
  get isSignedIn(): boolean {
    return this.authenticationService.authenticationState.value;
  }

  /** The back end has not heard yet of everything that the user has done, so that its data may lack it. */
  get isAheadOfServer(): boolean {
    return Boolean(this.remoteActionService.remoteActions$.value?.length);
  }

  /** Gives the reply's body. */
  fetch(endpoint: string, data?: RemoteActionData): Promise<unknown> {
    return this.remoteActionService.sendRemoteAction(
      new RemoteAction({ endpoint, data, cachable: false, fifo: false, authenticationRequired: true }),
    );
  }

  /** Page by page: the next one is requested when the caller has dealt with the one before. */
  async *fetchPages({ endpoint, data, dataOfEachPage, listOf }: PagedRequest): AsyncGenerator<Page> {
    let reply = await this.fetch(
      endpoint,
      data || dataOfEachPage ? { ...data, ...dataOfEachPage } : undefined,
    );
    let list = listOf ? listOf(reply) : reply;
    for (;;) {
      const { records, nextid } = readPage(list);
      yield { records, reply, nextid };
      if (!nextid) return;
      list = reply = await this.fetch('syncnextpart', { nextid, ...dataOfEachPage });
    }
  }
}

function readPage(list: unknown): { records: unknown; nextid?: unknown } {
  if (!Array.isArray(list)) return { records: list };
  const cursorOf = (element: unknown) => (isDict(element) ? element[CURSOR] : undefined);
  return {
    records: list.filter((element) => !cursorOf(element)),
    nextid: list.map(cursorOf).findLast(Boolean),
  };
}
