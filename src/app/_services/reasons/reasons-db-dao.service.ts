/*
 * Stores reasons by handing the generic database DAO their table, their record class and the key
 * under which labels are kept.
 */
import { Injectable } from '@angular/core';
import { Reason } from '../../_model/reason';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { ReasonDbTableDefinition } from './reason-db-table-definition';

@Injectable({ providedIn: 'root' })
export class ReasonsDbDaoService extends DbDaoService<Reason> {
  /**
   * Assigned only after the base constructor has returned, so that constructor cannot read it.
   */
  readonly recordClass = Reason;

  constructor(tables: RecordTables, table: ReasonDbTableDefinition) {
    super(tables, { table, labelsOf: 'kez/Reason' });
  }
}
