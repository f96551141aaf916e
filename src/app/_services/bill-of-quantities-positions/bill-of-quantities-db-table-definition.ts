/*
 * Describes the table in which positions of bills of quantities are stored.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class BillOfQuantitiesDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'billOfQuantitiesPositions';
  /**
   * The column names must agree with the keys that BillOfQuantitiesDbDaoService.toColumns returns.
   */
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT,
  databag LONGTEXT,
  hg TEXT,
  og TEXT,
  lg TEXT,
  ulg TEXT,
  boqposnr TEXT,
  baskey TEXT,
  shortname TEXT,
  amount INT(10),
  unit TEXT,
  boqid BIGINT(20),
  boqlabel TEXT
);`;
}
