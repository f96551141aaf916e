import type { KEZRecord } from '../../_model/kez-record';
import { SyncedDataService } from './synced-data.service';
import { uniqueRecords } from './unique-records';

/** The member of the list element that is no record but asks for the next page. */
const CURSOR = '#nextid';

/** Base of a service whose list comes in pages, each of which is saved before the next one is requested. */
export abstract class PagedDataService<T extends KEZRecord> extends SyncedDataService<T[]> {
  /** A record can come twice: the pages shift while the data of the back end change. */
  protected override async download(): Promise<T[]> {
    const listName = this.dataName.charAt(0).toLowerCase() + this.dataName.slice(1);
    const pages: T[][] = [];
    let reply = await this.downloads.fetch(this.endpoint, this.requestData());
    for (;;) {
      const { records, nextid } = readPage(reply);
      const page = this.dao.fromServer(records);
      await this.dao.save(page);
      pages.push(page);
      this.logger.log(this.serviceName, `Downloaded Batch ${this.dataName}: `, page.length, 'Total');
      if (!nextid) break;
      this.logger.log(this.serviceName, `Continue to download more ${listName} with nextid`, nextid);
      reply = await this.downloads.fetch('syncnextpart', { nextid });
    }
    const records = uniqueRecords(...pages);
    this.logger.log(this.serviceName, `Finished loading all ${listName} (${records.length} Total)`);
    return records;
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
