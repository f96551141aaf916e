/*
 * Describes the table of the tag template elements. Parent and template are each kept as an id and
 * a label, and may be absent.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class TagTemplatesElementDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'tagtemplateselements';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  parentid BIGINT(20),
  parentlabel TEXT,
  tagtemplateid BIGINT(20),
  tagtemplatelabel TEXT
);`;
}
