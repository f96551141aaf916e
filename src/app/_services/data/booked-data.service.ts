import type { KEZRecord } from '../../_model/kez-record';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { DataDaoService } from './data-dao.service';
import { DownloadService } from './download.service';
import { keyOf, ReceivedDataService } from './received-data.service';

export interface BookedRecord extends KEZRecord {
  /** Booked on this device, and the back end may not have heard of it. */
  isUnreported: boolean;
}

export abstract class BookedDaoService<T extends KEZRecord> extends DataDaoService<T[]> {
  /** Stores new objects of this device and gives them their ids. */
  abstract createAll(records: readonly T[], within?: DbTarget): Promise<void>;
  abstract deleteLocal(records: readonly T[], within?: DbTarget): Promise<void>;
  abstract clearServerRecords(within?: DbTarget): Promise<void>;
  abstract override transaction<R>(work: (within: DbTarget) => Promise<R>, within?: DbTarget): Promise<R>;
}

/**
 * Base of a list in which the app books goods. All bookings of a form are one transaction: each sees those before it,
 * the app shows them when they are committed.
 */
export abstract class BookedDataService<T extends BookedRecord> extends ReceivedDataService<T> {
  constructor(
    logger: LoggingService,
    protected override readonly dao: BookedDaoService<T>,
    private readonly downloads: DownloadService,
  ) {
    super(logger, dao);
  }

  /** What the back end has heard of is in its next answer. */
  override async presync(): Promise<void> {
    if (!this.data$.value.some(({ isUnreported }) => isUnreported)) return;
    await this.changeRecords((listed) => {
      if (this.downloads.isAheadOfServer) return [];
      return listed
        .filter(({ isUnreported }) => isUnreported)
        .map((record) => Object.assign(record.copy(), { isUnreported: false }));
    });
  }

  override async reset(): Promise<void> {
    await super.reset();
    await this.reload();
  }

  /** A download that is just being stored goes first. */
  protected async book<R>(work: (transaction: DbTarget) => Promise<R>, within?: DbTarget): Promise<R> {
    if (!within) await this.loaded();
    return this.dao.transaction(work, within);
  }

  /**
   * Stores changed and new records, which get their ids.
   * @throws when a new one could not be stored
   */
  protected async put(records: readonly T[], transaction: DbTarget): Promise<void> {
    for (const record of records) record.isUnreported = true;
    const isNew = ({ id }: T) => !id.kezId && !id.secondaryId;
    const known = records.filter((record) => !isNew(record));
    const created = records.filter(isNew);
    if (created.length) await this.dao.createAll(created, transaction);
    await this.dao.saveChanges(known, transaction);
    await this.publishIn(transaction, (listed) => replaceOrAppend(listed, records));
  }

  protected async remove(records: readonly T[], transaction: DbTarget): Promise<void> {
    await this.dao.deleteLocal(records, transaction);
    await this.publishIn(transaction, (listed) => listed.filter((record) => !records.includes(record)));
  }
}

function replaceOrAppend<T extends KEZRecord>(listed: readonly T[], changed: readonly T[]): T[] {
  const left = new Map(changed.map((record) => [keyOf(record), record]));
  const list = listed.map((record) => {
    const key = keyOf(record);
    const replacement = left.get(key);
    left.delete(key);
    return replacement ?? record;
  });
  return [...list, ...left.values()];
}
