import { Injectable } from '@angular/core';
import { BranchTyp } from '../../_model/branch-typ';
import { DbDaoService } from '../data/db-dao.service';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import {
  BranchTypesDbTableDefinition,
  LocalBranchTypesDbTableDefinition,
} from './branch-types-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class BranchTypesDbDaoService extends DbDaoService<BranchTyp> {
  readonly recordClass = BranchTyp;

  constructor(
    logger: LoggingService,
    persistence: DbPersistenceService,
    table: BranchTypesDbTableDefinition,
    localTable: LocalBranchTypesDbTableDefinition,
  ) {
    super(logger, persistence, { table, localTable });
  }

  override toColumns({ label, shortname }: BranchTyp) {
    return { name: label, shortname: shortname || '' };
  }
}
