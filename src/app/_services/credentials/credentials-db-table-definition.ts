import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/** One row at most: whose work the database holds. */
@Injectable({ providedIn: 'root' })
export class CredentialsDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'credentials';
  readonly tableStructure = '(id INTEGER PRIMARY KEY, username TEXT NOT NULL);';
}
