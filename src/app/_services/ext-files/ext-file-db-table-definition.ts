import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class ExtFileDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'extFiles';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  databag LONGTEXT,
  fid LONGTEXT,
  fileextension TEXT,
  synctype TEXT,
  fileidentifier longtext,
  filecontent longtext,
  extfiletype TEXT,
  filesize INT(11),
  ownerid BIGINT(20),
  objref TEXT,
  version INT(10),
  extfileid TEXT,
  extfiletypeshortname TEXT,
  downloadStatus TEXT,
  downloadKey BIGINT(20),
  enableplanmarker BOOLEAN
);`;
  override readonly updateStatements = new Map([
    [
      14,
      ['acid BIGINT(20)', 'aclabel TEXT', 'acukey VARCHAR(255)'].map(
        (column) => `ALTER TABLE ${this.tableName} ADD COLUMN ${column};`,
      ),
    ],
  ]);
}
