/*
 * Describes the table where values wait until they are moved to their key after a commit.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from './db-table-definition';

@Injectable({ providedIn: 'root' })
export class CommittedKeyValueDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'committed_keyvalues';
  readonly tableStructure = '(key TEXT PRIMARY KEY, value LONGTEXT);';
}
