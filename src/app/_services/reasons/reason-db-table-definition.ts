/*
 * Names the SQL table for reasons and its columns: a numeric key, a mandatory label and a databag.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class ReasonDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'reasons';
  readonly tableStructure = '(id BIGINT(20) PRIMARY KEY null, label TEXT NOT NULL, databag LONGTEXT);';
}
