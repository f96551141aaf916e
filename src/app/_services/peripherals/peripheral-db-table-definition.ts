/*
 * Describes the local table of the peripherals and registers its creation as an update statement
 * too; a row written without a connectedmac holds NULL there.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class PeripheralDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'peripheral';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  databag LONGTEXT,
  label TEXT,
  name TEXT,
  description TEXT,
  type TEXT,
  mac TEXT,
  softwareid TEXT,
  lookupname TEXT,
  connectedmac TEXT
);`;
  override readonly updateStatements = new Map([[7, [this.createStatement]]]);
}
