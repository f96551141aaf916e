/*
 * Describes the table of the tag templates, which needs no columns for references.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class TagTemplateDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'tagtemplates';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT
);`;
}
