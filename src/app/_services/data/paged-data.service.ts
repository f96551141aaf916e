import type { KEZRecord } from '../../_model/kez-record';
import { fetchFromServer } from './fetch-from-server';
import { SyncedDataService } from './synced-data.service';
import { uniqueRecords } from './unique-records';

/** The member of the list element that is no record but asks for the next page. */
const CURSOR = '#nextid';

/** Base of a service whose list comes in pages, each of which is saved before the next one is requested. */
export abstract class PagedDataService<T extends KEZRecord> extends SyncedDataService<T[]> {
  /** A record can come twice: the pages shift while the data of the back end change. */
  protected override async download(): Promise<T[]> {
    const pages: T[][] = [];
    let reply = await fetchFromServer(this.remoteActionService, this.endpoint, this.requestData());
    for (;;) {
      const { records, nextid } = readPage(reply);
      const page = this.dao.fromServer(records);
      await this.dao.save(page);
      pages.push(page);
      this.logger.log(this.serviceName, `- Downloaded ${page.length} ${this.dataName}`);
      if (!nextid) return uniqueRecords(...pages);
      reply = await fetchFromServer(this.remoteActionService, 'syncnextpart', { nextid });
    }
  }
}

function readPage(reply: unknown): { records: unknown; nextid?: unknown } {
  if (!Array.isArray(reply)) return { records: reply };
  const cursorOf = (element: unknown) => (element as Record<string, unknown> | null)?.[CURSOR];
  return {
    records: reply.filter((element) => !cursorOf(element)),
    nextid: reply.map(cursorOf).findLast(Boolean),
  };
}
