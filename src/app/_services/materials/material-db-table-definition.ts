/*
 * Describes the table `materials` by its name and its column list. The keys that
 * `MaterialsDbDaoService.toColumns` returns have to exist here as columns.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class MaterialDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'materials';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  unit TEXT,
  groupid TEXT,
  name TEXT,
  searchkey TEXT,
  extid TEXT,
  costcenter BIGINT(20),
  wtrelevant BOOLEAN
);`;
}
