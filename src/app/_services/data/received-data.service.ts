import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { KEZRecord } from '../../_model/kez-record';
import type { DbTarget } from '../persistence/db-target';
import { DataDaoService } from './data-dao.service';
import { StoredDataService } from './stored-data.service';
import { uniqueRecords } from './unique-records';

/** Base of a service whose list comes with the download of the jobs, which calls it at each step. */
export abstract class ReceivedDataService<T extends KEZRecord> extends StoredDataService<T[]> {
  declare protected readonly dao: DataDaoService<T[]>;
  /** The list as open transactions see it. */
  private readonly drafts = new WeakMap<DbTarget, T[]>();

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

  /**
   * Stores and publishes what the user changed of the list. A download that is just being stored goes first: what it
   * drops is not brought back.
   * @param change gives the changed records; runs when the list is the present one
   */
  protected async changeRecords(change: (listed: readonly T[]) => T[], within?: DbTarget): Promise<void> {
    if (!within) await this.loaded();
    await this.dao.transaction(async (transaction) => {
      const listed = this.recordsIn(transaction);
      const changed = new Map(change(listed).map((record) => [keyOf(record), record]));
      const replace = (record: T) => changed.get(keyOf(record)) ?? record;
      const present = listed.filter((record) => changed.has(keyOf(record))).map(replace);
      await this.dao.saveChanges(present, transaction);
      await this.publishIn(transaction, (records) => records.map(replace));
    }, within);
  }

  /** Changes some members of one record, and nothing else of what has become of it. */
  protected async changeRecord(id: KEZObjectId, members: Partial<T>, within?: DbTarget): Promise<void> {
    await this.changeRecords(
      (listed) =>
        listed
          .filter((record) => KEZObject.equals(record.id, id))
          .map((record) => Object.assign(record.copy(), members)),
      within,
    );
  }

  /** With the changes that the transaction has made so far. */
  protected recordsIn(within: DbTarget | undefined): T[] {
    return (within && this.drafts.get(within)) ?? this.data$.value;
  }

  protected async publishIn(transaction: DbTarget | undefined, change: (listed: T[]) => T[]): Promise<void> {
    if (transaction) this.drafts.set(transaction, change(this.recordsIn(transaction)));
    await this.publishChange(change, transaction);
  }

  /**
   * Stores the records of a reply and publishes them, when the transaction has ended, before those of the device.
   * @param kept stay, though the reply may lack them
   */
  protected async receive(dtos: unknown, within?: DbTarget, kept: T[] = []): Promise<T[]> {
    try {
      const received = uniqueRecords(kept, await this.dao.fromServer(dtos, within));
      await this.dao.save(received, within);
      const withOwn = (before: T[]) => [...received, ...before.filter((record) => record.isLocal())];
      await this.publishChange(withOwn, within);
      return received;
    } catch (error) {
      this.logger.error(this.serviceName, `Error parsing ${this.dataName}: `, error);
      throw error;
    }
  }
}

/**
 * Server and device count their objects on their own: those of the device lie between the whole numbers. Each change of one
 * record asks for the keys of all, where texts would take most of the time.
 */
export function keyOf(record: KEZRecord): number {
  return record.isLocal() ? Number(record.id.secondaryId) + 0.5 : Number(record.id.kezId);
}
