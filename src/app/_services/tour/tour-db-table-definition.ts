/*
 * Gives the name and the SQL columns of the table for tours. The columns correspond to the keys
 * from `toColumns` in `TourDbDaoService`, so the two change together. Employee and car are
 * references, with one column for the id and one for the label.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class TourDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'tours';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  description TEXT,
  status INT(11),
  extid VARCHAR(60),
  tournumber VARCHAR(100),
  templatetournumber VARCHAR(100),
  shortname LONGTEXT,
  type INT(11),
  startTstamp BIGINT(20),
  endTstamp BIGINT(20),
  plannedstarttstamp BIGINT(20),
  plannedendtstamp BIGINT(20),
  tourdate BIGINT(20),
  stops INT(11),
  employeeid BIGINT(20),
  employeelabel TEXT,
  carid BIGINT(20),
  carlabel TEXT
);`;
}
