/*
 * Describes the device's table of job sections: its name, its columns and the primary key, by
 * which a section has at most one row.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class JobSectionDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'jobsections';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  sjobid BIGINT(20),
  sjoblabel TEXT
);`;
}
