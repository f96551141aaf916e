import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

const structure = (id: string) => `(
  id ${id},
  databag LONGTEXT,
  extcode VARCHAR(45),
  casenumber INTEGER,
  casenumberwithprefix VARCHAR(45),
  alertcount INTEGER,
  exttype VARCHAR(45),
  info VARCHAR(255),
  reasonid BIGINT(20),
  reasonlabel TEXT,
  ownerid BIGINT(20),
  ownerlabel TEXT,
  ownerobjref VARCHAR(45),
  entitycreatedtstamp BIGINT,
  entitycreateduser VARCHAR(50),
  entitycreateddevicetoken BIGINT(20),
  entitycreatedlocaldeviceid BIGINT(20),
  title VARCHAR(255),
  description TEXT,
  creatorid BIGINT(20),
  creatorlabel TEXT,
  assigneeid BIGINT(20),
  assigneelabel TEXT,
  assigneeobjref VARCHAR(45),
  pinid BIGINT(20),
  pinlabel TEXT,
  completiondate BIGINT,
  latestcompletiondate BIGINT,
  status INTEGER,
  external BOOLEAN
);`;

/** Version 2 makes the table in a database that is older than the tickets. */
const updatesOf = (tableName: string, tableStructure: string) =>
  new Map([
    [2, [`CREATE TABLE IF NOT EXISTS ${tableName} ${tableStructure}`]],
    [3, [`ALTER TABLE ${tableName} ADD COLUMN priority INTEGER;`]],
  ]);

@Injectable({ providedIn: 'root' })
export class DeficiencyTicketDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'deficiencytickets';
  readonly tableStructure = structure('BIGINT(20) PRIMARY KEY NOT NULL');
  override readonly updateStatements = updatesOf(this.tableName, this.tableStructure);
}

/** Created on this device. */
@Injectable({ providedIn: 'root' })
export class LocalDeficiencyTicketDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_deficiencytickets';
  readonly tableStructure = structure('INTEGER PRIMARY KEY AUTOINCREMENT');
  override readonly updateStatements = updatesOf(this.tableName, this.tableStructure);
}
