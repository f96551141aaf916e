import type { KEZRecord } from '../../_model/kez-record';
import type { DbTarget } from '../persistence/db-target';
import { DataDaoService } from './data-dao.service';
import { StoredDataService } from './stored-data.service';
import { uniqueRecords } from './unique-records';

/** Base of a service whose list comes with the download of the jobs, which calls it at each step. */
export abstract class ReceivedDataService<T extends KEZRecord> extends StoredDataService<T[]> {
  declare protected readonly dao: DataDaoService<T[]>;

  /** Before the download replaces anything. */
  async presync(): Promise<void> {
    return;
  }

  /** The list comes with the jobs. */
  async sync(): Promise<void> {
    return;
  }

  /** When all lists of the download are in place. */
  async postsync(): Promise<void> {
    return;
  }

  /** Stores the records of a reply and publishes them, when the transaction has ended, before those of the device. */
  protected async receive(dtos: unknown, within?: DbTarget): Promise<void> {
    try {
      const received = await this.dao.fromServer(dtos);
      await this.dao.save(received, within);
      const withOwn = (before: T[]) => [
        ...uniqueRecords(received),
        ...before.filter((record) => record.isLocal()),
      ];
      await this.publishChange(withOwn, within);
    } catch (error) {
      this.logger.error(this.serviceName, `Error parsing ${this.dataName}: `, error);
      throw error;
    }
  }
}
