/*
 * Defines the table of the cars, which has no columns beyond id, label and data bag.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class CarDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'cars';
  readonly tableStructure = '(id BIGINT(20) PRIMARY KEY null, label TEXT NOT NULL, databag LONGTEXT);';
}
