import { Injectable } from '@angular/core';
import type { KEZRecord } from '../../_model/kez-record';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { LeftOutRecords } from './left-out-records';
import { IdMember, RecordMapping, RecordTable } from './record-table';
import { TypeLabels } from './type-labels';

/** Gives the tables of server objects what they need besides their definition. */
@Injectable({ providedIn: 'root' })
export class RecordTables {
  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly appParameterService: AppParameterService,
    readonly leftOut: LeftOutRecords,
  ) {}

  open<T extends KEZRecord>(
    definition: DbTableDefinition,
    mapping: RecordMapping<T>,
    idMember?: IdMember,
  ): RecordTable<T> {
    return new RecordTable(this.logger, this.persistence, this.leftOut, definition, mapping, idMember);
  }

  labelsOf(objRef: string): TypeLabels {
    return new TypeLabels(this.appParameterService, objRef);
  }
}
