/*
 * Defines the single table of the cargo item types, with a label that must not be null beside id
 * and databag.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class CargoItemTypeDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'cargoItemTypes';
  readonly tableStructure = '(id BIGINT(20) PRIMARY KEY null, databag LONGTEXT, label TEXT NOT NULL);';
}
