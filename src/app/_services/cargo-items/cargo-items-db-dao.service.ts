/*
 * Maps load carriers to rows and back, with one table for those of the server and one for those
 * begun on the device. Local status values are opened as overlays and take part when a record is
 * built from its DTO.
 */
import { Injectable } from '@angular/core';
import { CargoItem, CARGOITEM_LOCALSTATUS_ATTRIBUTES } from '../../_model/cargo-item';
import { DbDaoService } from '../data/db-dao.service';
import type { RecordClass } from '../data/record-class';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { LOCALSTATUS_CARGOITEM, LocalStatusService } from '../local-status/local-status.service';
import type { DbTarget } from '../persistence/db-target';
import {
  CargoItemDbTableDefinition,
  LocalCargoItemDbTableDefinition,
} from './cargo-item-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class CargoItemsDbDaoService extends DbDaoService<CargoItem> {
  readonly recordClass: RecordClass<CargoItem>;

  constructor(
    tables: RecordTables,
    table: CargoItemDbTableDefinition,
    localTable: LocalCargoItemDbTableDefinition,
    localStatus: LocalStatusService,
  ) {
    // Opened ahead of `super` because the base class needs it, and allowed there because it does
    // not touch `this`.
    const overlays = localStatus.open<CargoItem>(LOCALSTATUS_CARGOITEM, CARGOITEM_LOCALSTATUS_ATTRIBUTES);
    super(tables, { table, localTable, overlays });
    // Can be set only after `super`, so the base constructor must not rely on it.
    this.recordClass = overlays.around({
      // The last two arguments change places: `CargoItem.fromDto` takes the data bag before the
      // local status.
      fromDto: (dto, localStatus, databag) => CargoItem.fromDto(dto, databag, localStatus),
    });
  }

  override reset(): Promise<void> {
    return this.clearLocalRecords();
  }

  /** Forms read the row id from the data bag, too. */
  override async createAll(items: readonly CargoItem[], within?: DbTarget): Promise<void> {
    await super.createAll(items, within);
    // The row id exists only once the item has been inserted, hence the second write below. It
    // takes the same `within`, so that both writes belong to one transaction.
    for (const item of items) item.setValueInDatabag('id', item.id.secondaryId);
    await this.save([...items], within);
  }

  override toColumns(item: CargoItem) {
    return {
      label: item.label,
      extId: item.extId,
      name: item.name,
      sortKey: item.sortKey,
      serialNumber: item.serialNumber,
      amtdlv: item.amtdlv,
      amtopen: item.amtopen,
      amtreturn: item.amtreturn,
      itemvalue: item.itemvalue,
      ...referenceColumns('servicejob', item.servicejob),
      ...referenceColumns('branch', item.branch),
      ...referenceColumns('tour', item.tour),
      ...referenceColumns('cargoitemtype', item.cargoItemType),
    };
  }

  /**
   * Names only the values whose column is spelled differently from the DTO, such as `extId` for
   * `extid`, or that are put together from two columns.
   */
  override fromColumns(columns: Columns) {
    return {
      extid: columns['extId'],
      sortkey: columns['sortKey'],
      serialnumber: columns['serialNumber'],
      servicejob: referenceFrom(columns, 'servicejob'),
      branch: referenceFrom(columns, 'branch'),
      tour: referenceFrom(columns, 'tour'),
      cargoitemtype: referenceFrom(columns, 'cargoitemtype'),
    };
  }
}
