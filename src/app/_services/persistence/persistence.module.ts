import { inject, NgModule, Type } from '@angular/core';
import { Platform } from '@ionic/angular/platform';
import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import { LoggingDbTableDefinition } from '../logging/logging-db-table-definition';
import { DbPersistenceService } from './db-persistence.service';
import { DbTableDefinition } from './db-table-definition';

/**
 * The tables of the main database. The order is part of every upgrade: a new table joins at its place in the
 * data model's list, never simply at the end, and none is ever taken out.
 */
export const TABLE_DEFINITIONS: readonly Type<DbTableDefinition>[] = [];

@NgModule({
  providers: [
    {
      provide: DbPersistenceService,
      useFactory: () =>
        new DbPersistenceService(
          inject(Platform),
          inject(SQLiteService),
          TABLE_DEFINITIONS.map((table) => inject(table)),
          inject(LoggingDbTableDefinition),
        ),
    },
  ],
})
export class PersistenceModule {}
