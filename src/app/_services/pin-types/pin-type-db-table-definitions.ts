/*
 * Defines two tables of one shape for pin types, `pintypes` and `local_pintypes`, each behind its
 * own injectable class so that a DAO can ask for both by type.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

const STRUCTURE = `(
  id BIGINT(20) PRIMARY KEY NOT NULL,
  databag LONGTEXT,
  name TEXT NOT NULL,
  description TEXT NOT NULL,
  icon VARCHAR(255) NOT NULL
);`;

@Injectable({ providedIn: 'root' })
export class PinTypeDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'pintypes';
  readonly tableStructure = STRUCTURE;
}

@Injectable({ providedIn: 'root' })
export class LocalPinTypeDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_pintypes';
  readonly tableStructure = STRUCTURE;
}
