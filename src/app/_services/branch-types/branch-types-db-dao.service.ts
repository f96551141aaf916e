/*
 * Stores branch types through the inherited `DbDaoService`, which gets two tables, one of them for
 * records created on this device. Only the record class and the values of the extra columns are
 * given here.
 */
import { Injectable } from '@angular/core';
import { BranchTyp } from '../../_model/branch-typ';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import {
  BranchTypesDbTableDefinition,
  LocalBranchTypesDbTableDefinition,
} from './branch-types-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class BranchTypesDbDaoService extends DbDaoService<BranchTyp> {
  readonly recordClass = BranchTyp;

  constructor(
    tables: RecordTables,
    table: BranchTypesDbTableDefinition,
    localTable: LocalBranchTypesDbTableDefinition,
  ) {
    super(tables, { table, localTable });
  }

  override toColumns({ label, shortname }: BranchTyp) {
    // The label goes to the column `name`; a missing short name is written as an empty text.
    return { name: label, shortname: shortname || '' };
  }
}
