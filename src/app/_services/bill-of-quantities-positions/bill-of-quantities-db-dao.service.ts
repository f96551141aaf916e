/*
 * Maps positions of a bill of quantities to the columns of their table. The base class gets the
 * table and the record class, and this class adds the two conversions.
 */
import { Injectable } from '@angular/core';
import { BillOfQuantitiesPosition } from '../../_model/bill-of-quantities-position';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { BillOfQuantitiesDbTableDefinition } from './bill-of-quantities-db-table-definition';

@Injectable({ providedIn: 'root' })
export class BillOfQuantitiesDbDaoService extends DbDaoService<BillOfQuantitiesPosition> {
  readonly recordClass = BillOfQuantitiesPosition;

  constructor(tables: RecordTables, table: BillOfQuantitiesDbTableDefinition) {
    super(tables, { table });
  }

  /**
   * The keys are column names and must match the table definition, for example boqposnr for
   * boqPosNr.
   */
  override toColumns(position: BillOfQuantitiesPosition) {
    return {
      label: position.label,
      hg: position.hg,
      og: position.og,
      lg: position.lg,
      ulg: position.ulg,
      boqposnr: position.boqPosNr,
      baskey: position.basKey,
      shortname: position.shortName,
      amount: position.amount,
      unit: position.unit,
      ...referenceColumns('boq', position.billOfQuantity),
    };
  }

  /**
   * Only the reference to the bill is rebuilt here, from the columns with the prefix "boq".
   */
  override fromColumns(columns: Columns) {
    return { billofquantities: referenceFrom(columns, 'boq') };
  }
}
