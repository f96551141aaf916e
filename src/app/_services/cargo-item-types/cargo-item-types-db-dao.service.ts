/*
 * Connects the generic database access of `DbDaoService` with the table of the carrier types: the
 * base class receives the table definition, and `recordClass` tells it which class the records
 * have.
 */
import { Injectable } from '@angular/core';
import { CargoItemType } from '../../_model/cargo-item-type';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { CargoItemTypeDbTableDefinition } from './cargo-item-type-db-table-definition';

@Injectable({ providedIn: 'root' })
export class CargoItemTypesDbDaoService extends DbDaoService<CargoItemType> {
  readonly recordClass = CargoItemType;

  constructor(tables: RecordTables, table: CargoItemTypeDbTableDefinition) {
    super(tables, { table });
  }
}
