/*
 * Stores order items in two tables, one for records of the server and one for those of the device.
 * The attributes of the local status are kept by overlays, which the base class and the record
 * class share.
 */
import { Injectable } from '@angular/core';
import { OrderItem, ORDERITEM_LOCALSTATUS_ATTRIBUTES } from '../../_model/order-item';
import { DbDaoService } from '../data/db-dao.service';
import type { RecordClass } from '../data/record-class';
import { RecordTables } from '../data/record-tables';
import { LOCALSTATUS_ORDERITEM, LocalStatusService } from '../local-status/local-status.service';
import type { DbTarget } from '../persistence/db-target';
import {
  LocalOrderItemDbTableDefinition,
  OrderItemDbTableDefinition,
} from './order-item-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class OrderItemsDbDaoService extends DbDaoService<OrderItem> {
  readonly recordClass: RecordClass<OrderItem>;

  constructor(
    tables: RecordTables,
    table: OrderItemDbTableDefinition,
    localTable: LocalOrderItemDbTableDefinition,
    localStatus: LocalStatusService,
  ) {
    // A local constant, because the base class needs it and `this` cannot be used before `super`
    // has returned.
    const overlays = localStatus.open<OrderItem>(LOCALSTATUS_ORDERITEM, ORDERITEM_LOCALSTATUS_ATTRIBUTES);
    super(tables, { table, localTable, labelsOf: 'kez/OrderItem', overlays });
    this.recordClass = overlays.around(OrderItem);
  }

  /**
   * The reverse of `clear`: the device's own items go and those of the server stay.
   */
  override reset(): Promise<void> {
    return this.clearLocalRecords();
  }

  /** The items of the device stay: they may not have reached the back end yet. */
  override clear(within?: DbTarget): Promise<void> {
    return this.clearServerRecords(within);
  }

  /**
   * `localStorageInfo` is the column that the table definitions add.
   */
  override toColumns(item: OrderItem) {
    return { label: item.label, localStorageInfo: item.localStorageInfo };
  }
}
