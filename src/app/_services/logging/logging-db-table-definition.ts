/*
 * Describes the log's table; its integer primary key numbers the entries, and the DAO reads chunks
 * in that order.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class LoggingDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'log_messages';
  readonly tableStructure =
    '(id integer primary key null, level INT NOT NULL, timestamp LONG NOT NULL, message TEXT, stacktrace TEXT);';
}
