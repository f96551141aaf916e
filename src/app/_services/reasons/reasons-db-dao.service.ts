import { Injectable } from '@angular/core';
import { Reason } from '../../_model/reason';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { DbDaoService } from '../data/db-dao.service';
import { TypeLabels } from '../data/type-labels';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { ReasonDbTableDefinition } from './reason-db-table-definition';

@Injectable({ providedIn: 'root' })
export class ReasonsDbDaoService extends DbDaoService<Reason> {
  readonly recordClass = Reason;

  constructor(
    logger: LoggingService,
    persistence: DbPersistenceService,
    appParameterService: AppParameterService,
    table: ReasonDbTableDefinition,
  ) {
    super(logger, persistence, { table, labels: new TypeLabels(appParameterService, 'kez/Reason') });
  }
}
