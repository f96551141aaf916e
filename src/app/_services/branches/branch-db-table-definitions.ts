/*
 * Defines two tables for branches with the same columns, one of them for records created on this
 * device. Each also gets an update statement, made for its own name, that adds a column which the
 * common structure does not list.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

const STRUCTURE = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  oin VARCHAR(50),
  defaultpersonid BIGINT(20),
  defaultpersonlabel TEXT,
  defaultpersonphone TEXT,
  defaultpersonprimaryphone TEXT,
  defaultpersonemail LONGTEXT,
  locationid BIGINT(20),
  locationlabel TEXT,
  customerid BIGINT(20),
  inetaddress LONGTEXT,
  validmatchingradius DOUBLE,
  extid VARCHAR(60),
  validlongitude DOUBLE,
  validlatitude DOUBLE,
  email LONGTEXT,
  geodataisaddresspreciseormanual BOOLEAN,
  defaultpersonmobile TEXT,
  defaultpersonfax TEXT,
  name TEXT,
  shortname TEXT,
  phone TEXT,
  fax TEXT
);`;

/**
 * `geodataismanual` is added by this statement alone. Were it listed in `STRUCTURE` too, the
 * statement would fail on a new table, because the column would exist already.
 */
const updatesOf = (tableName: string) =>
  new Map([[9, [`ALTER TABLE ${tableName} ADD COLUMN geodataismanual BOOLEAN;`]]]);

@Injectable({ providedIn: 'root' })
export class BranchDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'branches';
  readonly tableStructure = STRUCTURE;
  /**
   * Reads `tableName`, so it has to stay below that field: initialisers run in order.
   */
  override readonly updateStatements = updatesOf(this.tableName);
}

/** Created on this device. */
@Injectable({ providedIn: 'root' })
export class LocalBranchDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_branches';
  readonly tableStructure = STRUCTURE;
  override readonly updateStatements = updatesOf(this.tableName);
}
