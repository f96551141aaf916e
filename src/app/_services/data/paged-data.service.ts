import { fetchFromServer } from './fetch-from-server';
import { SyncedDataService } from './synced-data.service';

/** The member of the list element that is no record but asks for the next page. */
const CURSOR = '#nextid';

/** Base of a service whose list comes in pages, each of which is saved before the next one is requested. */
export abstract class PagedDataService<T> extends SyncedDataService<T[]> {
  protected override async download(): Promise<T[]> {
    const pages: T[][] = [];
    await this.downloadPages((page) => pages.push(page));
    return pages.flat();
  }

  protected async downloadPages(onSaved?: (page: T[]) => void): Promise<void> {
    let total = 0;
    let reply = await fetchFromServer(this.remoteActionService, this.endpoint, this.requestData());
    for (;;) {
      const { records, nextid } = readPage(reply);
      const page = this.dao.fromServer(records);
      await this.dao.save(page);
      onSaved?.(page);
      total += page.length;
      this.logger.log(this.serviceName, `- Downloaded ${total} ${this.dataName}`);
      if (!nextid) return;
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
