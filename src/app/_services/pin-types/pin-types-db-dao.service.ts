/*
 * Stores pin types in the database by handing both table definitions to the general DAO and
 * mapping the texts of a type to columns.
 */
import { Injectable } from '@angular/core';
import { PinType } from '../../_model/pin-type';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { LocalPinTypeDbTableDefinition, PinTypeDbTableDefinition } from './pin-type-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class PinTypesDbDaoService extends DbDaoService<PinType> {
  readonly recordClass = PinType;

  constructor(
    tables: RecordTables,
    table: PinTypeDbTableDefinition,
    localTable: LocalPinTypeDbTableDefinition,
  ) {
    super(tables, { table, localTable });
  }

  /**
   * These columns are NOT NULL, so a text that is missing has to be stored as ''.
   */
  override toColumns({ name, description, icon }: PinType) {
    return { name: name ?? '', description: description ?? '', icon: icon ?? '' };
  }
}
