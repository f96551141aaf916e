/*
 * Stores pins in the database through the general DAO, adding the columns of a pin and a
 * replacement limited to the server's table.
 */
import { Injectable } from '@angular/core';
import { Pin } from '../../_model/pin';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { LocalPinDbTableDefinition, PinDbTableDefinition } from './pin-db-table-definitions';
import { PinsDaoService } from './pins-dao.service';

@Injectable({ providedIn: 'root' })
export class PinsDbDaoService extends DbDaoService<Pin> implements PinsDaoService {
  readonly recordClass = Pin;

  constructor(tables: RecordTables, table: PinDbTableDefinition, localTable: LocalPinDbTableDefinition) {
    super(tables, { table, localTable });
  }

  /** The pins of this device stay until the server knows them. */
  override replace<R>(store: () => Promise<R>): Promise<R> {
    // Goes to the server's table alone; local pins leave through `deleteLocal`, which the service
    // calls once it knows which of them may go.
    return this.serverTable.replace(store);
  }

  /**
   * Texts fall back to '', but file, type, page and location do not: a missing `page` stays
   * undefined and meets a NOT NULL column, so the pin is refused instead of landing in a wrong
   * place.
   */
  override toColumns(pin: Pin) {
    return {
      extfileid: pin.extFileId,
      pintypeid: pin.pinTypeId,
      locationx: pin.locationX,
      locationy: pin.locationY,
      page: pin.page,
      name: pin.name ?? '',
      description: pin.description ?? '',
      color: pin.color ?? '',
      entitycreatedtstamp: pin.timestampCreated,
      createdby: pin.createdBy ?? '',
      entitycreateddevicetoken: pin.createdOnDevice,
      entitycreatedlocaldeviceid: pin.createdLocalId,
    };
  }
}
