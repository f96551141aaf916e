/*
 * Defines two tables for load carriers that share all columns but differ in their key. Server
 * records bring their id along, while the local table numbers its rows itself, so both kinds can
 * be stored without competing for ids.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/**
 * The column names must match the keys in `toColumns` and `fromColumns` of the DAO. A reference
 * takes two columns, id and label.
 */
const structure = (id: string) => `(
  id ${id},
  label TEXT NOT NULL,
  databag LONGTEXT,
  extId VARCHAR(255),
  name VARCHAR(255),
  sortKey VARCHAR(255),
  serialNumber VARCHAR(255),
  amtdlv INT(11),
  amtopen INT(11),
  amtreturn INT(11),
  itemvalue DOUBLE,
  servicejobid BIGINT(20),
  servicejoblabel TEXT,
  branchid BIGINT(20),
  branchlabel TEXT,
  tourid BIGINT(20),
  tourlabel TEXT,
  cargoitemtypeid BIGINT(20),
  cargoitemtypelabel TEXT
);`;

@Injectable({ providedIn: 'root' })
export class CargoItemDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'cargoitems';
  readonly tableStructure = structure('BIGINT(20) PRIMARY KEY null');
}

@Injectable({ providedIn: 'root' })
export class LocalCargoItemDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_cargoitems';
  /**
   * SQLite assigns these ids on insertion and does not reuse those of deleted rows.
   */
  readonly tableStructure = structure('INTEGER PRIMARY KEY AUTOINCREMENT');
}
