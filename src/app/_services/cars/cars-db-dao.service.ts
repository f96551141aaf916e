import { Injectable } from '@angular/core';
import { Car } from '../../_model/car';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { DbDaoService } from '../data/db-dao.service';
import { TypeLabels } from '../data/type-labels';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { CarDbTableDefinition } from './car-db-table-definition';

@Injectable({ providedIn: 'root' })
export class CarsDbDaoService extends DbDaoService<Car> {
  readonly recordClass = Car;

  constructor(
    logger: LoggingService,
    persistence: DbPersistenceService,
    appParameterService: AppParameterService,
    table: CarDbTableDefinition,
  ) {
    super(logger, persistence, { table, labels: new TypeLabels(appParameterService, 'kez/Car') });
  }
}
