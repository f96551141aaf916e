/*
 * Describes two tables with the same columns: one for jobs that bring their id along and one for
 * jobs that get it on this device. Both are built by the same two functions, so a new column
 * reaches both.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

const structure = (id: string) => `(
  id ${id},
  label TEXT NOT NULL,
  databag LONGTEXT,
  keywordlist TEXT,
  description TEXT,
  priority INT(11),
  status INT(11),
  validpersonstring LONGTEXT,
  contactinfo VARCHAR(100),
  validphonenumber VARCHAR(50),
  validmail VARCHAR(700),
  validlatitude DOUBLE,
  validlongitude DOUBLE,
  validmatchingradius DOUBLE,
  employeeid BIGINT(20),
  employeelabel TEXT,
  equipmentid BIGINT(20),
  equipmentlabel TEXT,
  branchid BIGINT(20),
  branchlabel TEXT,
  locationid BIGINT(20),
  locationlabel TEXT,
  accountingnumber VARCHAR(50),
  name VARCHAR(255),
  projsupervisorid BIGINT(20),
  projsupervisorlabel TEXT,
  supervisorid BIGINT(20),
  supervisorlabel TEXT,
  plannedtime DOUBLE,
  additionalinfotext TEXT,
  branchname LONGTEXT,
  branchfullstreet TEXT,
  branchcity TEXT,
  createdtstamp BIGINT(20),
  geodataisaddresspreciseormanual BOOLEAN,
  pcdecity TEXT,
  fullstreet TEXT,
  appaccountingnumber VARCHAR(50),
  validcustomername TEXT,
  ispermanentjob BOOLEAN,
  tourordernumber INT,
  tourid BIGINT(20),
  tourlabel TEXT,
  tourstopid BIGINT(20),
  tourstoplabel TEXT,
  tagtemplatevalidid BIGINT(20),
  tagtemplatevalidlabel TEXT
);`;

/**
 * Existing rows have null in an added column. The names ending in id and label must match those
 * that the DAO puts together for its references.
 */
const updatesOf = (tableName: string) => {
  const add = (column: string) => `ALTER TABLE ${tableName} ADD COLUMN ${column};`;
  return new Map([
    [9, [add('geodataismanual BOOLEAN')]],
    [
      10,
      [
        add('customerbranchid BIGINT(20)'),
        add('customerbranchlabel TEXT'),
        add('recipientbranchid BIGINT(20)'),
        add('recipientbranchlabel TEXT'),
      ],
    ],
  ]);
};

@Injectable({ providedIn: 'root' })
export class ServicejobDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'servicejobs';
  /**
   * In SQLite only INTEGER PRIMARY KEY hands out ids. With BIGINT the id has to come with the
   * record.
   */
  readonly tableStructure = structure('BIGINT(20) PRIMARY KEY null');
  /**
   * Fields are set in the order in which they stand, so tableName must come first.
   */
  override readonly updateStatements = updatesOf(this.tableName);
}

/** Created on this device. An id is never used again: requests and forms may still name the old object. */
@Injectable({ providedIn: 'root' })
export class LocalServicejobDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_servicejobs';
  /**
   * Without AUTOINCREMENT SQLite could give the id of a deleted last row again: after 7 is
   * deleted, the next job would be 7 and not 8.
   */
  readonly tableStructure = structure('INTEGER PRIMARY KEY AUTOINCREMENT');
  override readonly updateStatements = updatesOf(this.tableName);
}
