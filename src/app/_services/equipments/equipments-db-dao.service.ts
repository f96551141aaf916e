/*
 * Connects equipment records to their two tables by telling the inherited DAO how a record becomes
 * columns and back. The reading and writing itself is left to the base class.
 */
import { Injectable } from '@angular/core';
import { Equipment } from '../../_model/equipment';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import {
  EquipmentDbTableDefinition,
  LocalEquipmentDbTableDefinition,
} from './equipment-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class EquipmentsDbDaoService extends DbDaoService<Equipment> {
  readonly recordClass = Equipment;

  constructor(
    tables: RecordTables,
    table: EquipmentDbTableDefinition,
    localTable: LocalEquipmentDbTableDefinition,
  ) {
    super(tables, { table, localTable });
  }

  override toColumns({ label, branch, equipmentclass, installationsite }: Equipment) {
    return { label, ...referenceColumns('branch', branch), equipmentclass, installationsite };
  }

  /**
   * Only the branch needs rebuilding, from the pair branchid and branchlabel; it must use the same
   * prefix as toColumns.
   */
  override fromColumns(columns: Columns) {
    return { branch: referenceFrom(columns, 'branch') };
  }
}
