/*
 * Defines two tables for pins that differ in their ids: a row in `pins` must bring its own, while
 * one in `local_pins` is numbered by the database.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/**
 * The id column is the one difference, so it is passed in. A pin without a page or a location
 * fails on NOT NULL in both tables.
 */
const structure = (id: string) => `(
  id ${id},
  databag LONGTEXT,
  extfileid BIGINT(20) NOT NULL,
  pintypeid BIGINT(20) NOT NULL,
  locationx DOUBLE NOT NULL,
  locationy DOUBLE NOT NULL,
  page INTEGER NOT NULL,
  name TEXT NOT NULL,
  description TEXT NOT NULL,
  color VARCHAR(7) NOT NULL,
  entitycreatedtstamp INTEGER NOT NULL,
  createdby TEXT NOT NULL,
  entitycreateddevicetoken BIGINT(20),
  entitycreatedlocaldeviceid BIGINT(20)
);`;

@Injectable({ providedIn: 'root' })
export class PinDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'pins';
  readonly tableStructure = structure('BIGINT(20) PRIMARY KEY NOT NULL');
}

/** Set on this device. */
@Injectable({ providedIn: 'root' })
export class LocalPinDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_pins';
  /**
   * An insert may leave the id out. SQLite does not hand out the number of a deleted row again
   * under AUTOINCREMENT.
   */
  readonly tableStructure = structure('INTEGER PRIMARY KEY AUTOINCREMENT');
}
