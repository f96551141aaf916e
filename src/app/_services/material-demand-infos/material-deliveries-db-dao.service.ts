/*
 * Maps material deliveries to rows of their table and back, while the base class does the reading
 * and writing.
 */
import { Injectable } from '@angular/core';
import { MaterialDelivery } from '../../_model/material-delivery';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { MaterialDeliveriesDbTableDefinition } from './material-demand-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class MaterialDeliveriesDbDaoService extends DbDaoService<MaterialDelivery> {
  readonly recordClass = MaterialDelivery;

  constructor(tables: RecordTables, table: MaterialDeliveriesDbTableDefinition) {
    super(tables, { table, labelsOf: 'kez/MaterialDelivery' });
  }

  /**
   * The names must match the table definition, where the reference to the car takes up two
   * columns, carid and carlabel.
   */
  override toColumns({ label, car, description, deliverydate }: MaterialDelivery) {
    return { label, ...referenceColumns('car', car), description, deliverydate };
  }

  /**
   * Only the car needs rebuilding here, because it is the one value split over several columns.
   */
  override fromColumns(columns: Columns) {
    return { car: referenceFrom(columns, 'car') };
  }
}
