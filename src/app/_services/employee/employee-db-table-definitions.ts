/*
 * Describes the two tables between which employees move; they differ only in their names, because
 * one mapping writes to both.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/**
 * Lacks the assignedsvemp columns that the mapping writes: they come from the update statements.
 * Naming them here too would make ADD COLUMN meet an existing column, which SQLite refuses.
 */
const STRUCTURE = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  name LONGTEXT,
  lastname LONGTEXT,
  kezappstatus TEXT,
  primarycarid BIGINT(20),
  primarycarlabel TEXT,
  employmenttypeid BIGINT(20),
  employmenttypelabel TEXT,
  tag LONGTEXT,
  appusername LONGTEXT
);`;

const updatesOf = (tableName: string) =>
  new Map([
    [4, [`ALTER TABLE ${tableName} ADD COLUMN assignedsvemplabel TEXT;`]],
    [5, [`ALTER TABLE ${tableName} ADD COLUMN assignedsvempid BIGINT(20);`]],
  ]);

/** The employees who are not in the current team. */
@Injectable({ providedIn: 'root' })
export class EmployeeDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'employees';
  readonly tableStructure = STRUCTURE;
  /**
   * Fields are initialised in order, so tableName must stay above this one.
   */
  override readonly updateStatements = updatesOf(this.tableName);
}

@Injectable({ providedIn: 'root' })
export class TeamEmployeeDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'team_employees';
  readonly tableStructure = STRUCTURE;
  override readonly updateStatements = updatesOf(this.tableName);
}
