/*
 * Defines two tables for branch types that differ only in their name.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/**
 * Shared by both tables, so that a row fits either. `name` and `shortname` are what `toColumns` of
 * the DAO fills, and the two have to agree.
 */
const STRUCTURE = '(id BIGINT(20) PRIMARY KEY null, databag LONGTEXT, name TEXT NOT NULL, shortname TEXT);';

@Injectable({ providedIn: 'root' })
export class BranchTypesDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'branchTypes';
  readonly tableStructure = STRUCTURE;
}

/** Created on this device. */
@Injectable({ providedIn: 'root' })
export class LocalBranchTypesDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_branchTypes';
  readonly tableStructure = STRUCTURE;
}
