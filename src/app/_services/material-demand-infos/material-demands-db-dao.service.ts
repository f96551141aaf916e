/*
 * Maps material demands to the columns of their own table and back. The three references of a
 * demand are spread over columns named after a prefix when it is written, and are put together
 * again from the same prefixes when it is read.
 */
import { Injectable } from '@angular/core';
import { MaterialDemand } from '../../_model/material-demand';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { MaterialDemandDbTableDefinition } from './material-demand-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class MaterialDemandsDbDaoService extends DbDaoService<MaterialDemand> {
  readonly recordClass = MaterialDemand;

  constructor(tables: RecordTables, table: MaterialDemandDbTableDefinition) {
    super(tables, { table, labelsOf: 'kez/MaterialDemand' });
  }

  /**
   * The keys are column names in lower case, so `demandStatus` goes into `demandstatus`. A renamed
   * key has to be changed in the table definition, too.
   */
  override toColumns(demand: MaterialDemand) {
    return {
      label: demand.label,
      ...referenceColumns('servicejob', demand.servicejob),
      demandstatus: demand.demandStatus,
      demandnumber: demand.demandNumber,
      demanddate: demand.demandDate,
      ...referenceColumns('assignedemployee', demand.assignedEmployee),
      ...referenceColumns('requestedbyemployee', demand.requestedByEmployee),
      extid: demand.extId,
    };
  }

  /**
   * Each prefix has to equal the one used in `toColumns`, or the reference cannot be found again.
   */
  override fromColumns(columns: Columns) {
    return {
      servicejob: referenceFrom(columns, 'servicejob'),
      assignedemployee: referenceFrom(columns, 'assignedemployee'),
      requestedbyemployee: referenceFrom(columns, 'requestedbyemployee'),
    };
  }
}
