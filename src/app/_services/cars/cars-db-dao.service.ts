/*
 * Connects the generic database access with the table of the cars and passes the object type
 * `kez/Car` to the base class along with it.
 */
import { Injectable } from '@angular/core';
import { Car } from '../../_model/car';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { CarDbTableDefinition } from './car-db-table-definition';

@Injectable({ providedIn: 'root' })
export class CarsDbDaoService extends DbDaoService<Car> {
  readonly recordClass = Car;

  constructor(tables: RecordTables, table: CarDbTableDefinition) {
    super(tables, { table, labelsOf: 'kez/Car' });
  }
}
