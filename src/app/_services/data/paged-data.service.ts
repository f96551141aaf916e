import type { KEZRecord } from '../../_model/kez-record';
import type { RemoteActionData } from '../../_model/remote-action';
import { SyncedDataService } from './synced-data.service';
import { uniqueRecords } from './unique-records';

/** Base of a service whose list comes in pages, each of which is saved before the next one is requested. */
export abstract class PagedDataService<T extends KEZRecord> extends SyncedDataService<T[]> {
  /** A record can come twice: the pages shift while the data of the back end change. */
  protected override async download(): Promise<T[]> {
    const listName = this.dataName.charAt(0).toLowerCase() + this.dataName.slice(1);
    const pages: T[][] = [];
    const request = {
      endpoint: this.endpoint,
      data: this.requestData(),
      dataOfEachPage: this.dataOfEachPage(),
    };
    for await (const { records, nextid } of this.downloads.fetchPages(request)) {
      const page = await this.dao.fromServer(records);
      await this.dao.save(page);
      pages.push(page);
      this.logger.log(this.serviceName, `Downloaded Batch ${this.dataName}: `, page.length, 'Total');
      if (nextid)
        this.logger.log(this.serviceName, `Continue to download more ${listName} with nextid`, nextid);
    }
    const records = uniqueRecords(...pages);
    this.logger.log(this.serviceName, `Finished loading all ${listName} (${records.length} Total)`);
    return records;
  }

  /** What also the requests for further pages carry. */
  protected dataOfEachPage(): RemoteActionData | undefined {
    return undefined;
  }
}
