/*
 * Keeps the bills as one list under a single key of the key-value store instead of a table with a
 * row for each. A server reply becomes records in `fromServer`, `save` stores them, and `load`
 * builds them again from their databags. Writing and clearing pass on an optional database target,
 * so that they can share a transaction with other changes.
 */
import { Injectable } from '@angular/core';
import { BillOfQuantity } from '../../_model/bill-of-quantity';
import type { Databag } from '../../_model/kez-object';
import { DataDaoService } from '../data/data-dao.service';
import { LeftOutRecords } from '../data/left-out-records';
import { recordsFromServer } from '../data/record-class';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';

/**
 * Also names the list for the left-out records; under another key, lists stored so far would no
 * longer be found.
 */
const BILLOFQUANTITIES_KEY = 'bill-of-quantities';

@Injectable({ providedIn: 'root' })
export class BillOfQuantitiesStorageDaoService extends DataDaoService<BillOfQuantity[]> {
  readonly empty: BillOfQuantity[] = [];

  constructor(
    private readonly keyValues: CommittedKeyValuesService,
    private readonly leftOut: LeftOutRecords,
  ) {
    super();
  }

  fromServer(reply: unknown): BillOfQuantity[] {
    return recordsFromServer(BillOfQuantity, reply, undefined, this.leftOut.of(BILLOFQUANTITIES_KEY));
  }

  save(bills: BillOfQuantity[], within?: DbTarget): Promise<void> {
    // The list is stored whole, so the caller has to pass all bills and not just changed ones.
    return this.keyValues.store(BILLOFQUANTITIES_KEY, bills, within);
  }

  async load(): Promise<BillOfQuantity[]> {
    const stored = await this.keyValues.loadList<{ databag: Databag }>(BILLOFQUANTITIES_KEY);
    // Stored entries are plain data: only their databag is taken, and the `BillOfQuantity`
    // instances are made anew.
    return recordsFromServer(
      BillOfQuantity,
      stored.map(({ databag }) => databag),
    );
  }

  clear(within?: DbTarget): Promise<void> {
    return this.keyValues.store(BILLOFQUANTITIES_KEY, undefined, within);
  }
}
