/*
 * Maps tour stops to columns of their table and back. The reference to the tour is split into
 * columns by `toColumns` and put together again by `fromColumns`, so both must use the same prefix
 * `tour`, which the column names in the table definition begin with, too.
 */
import { Injectable } from '@angular/core';
import { TourStop } from '../../_model/tour-stop';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { TourStopDbTableDefinition } from './tour-stop-db-table-definition';

@Injectable({ providedIn: 'root' })
export class TourStopsDbDaoService extends DbDaoService<TourStop> {
  readonly recordClass = TourStop;

  constructor(tables: RecordTables, table: TourStopDbTableDefinition) {
    super(tables, { table });
  }

  override toColumns(stop: TourStop) {
    return { label: stop.label, ...referenceColumns('tour', stop.tour) };
  }

  override fromColumns(columns: Columns) {
    return { tour: referenceFrom(columns, 'tour') };
  }
}
