/*
 * Describes the two tables of order items: one takes the ids of its records, the other numbers its
 * rows itself.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

/**
 * `tableStructure` names this column in neither table, so the statement has to bring it.
 */
const addedColumns = (tableName: string) =>
  new Map([[8, [`ALTER TABLE ${tableName} ADD COLUMN localStorageInfo TEXT;`]]]);

@Injectable({ providedIn: 'root' })
export class OrderItemDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'orderitems';
  readonly tableStructure = '(id BIGINT(20) PRIMARY KEY null, label TEXT NOT NULL, databag LONGTEXT);';
  /**
   * Has to stand below `tableName`: fields are initialised in order.
   */
  override readonly updateStatements = addedColumns(this.tableName);
}

@Injectable({ providedIn: 'root' })
export class LocalOrderItemDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_orderitems';
  readonly tableStructure = '(id INTEGER PRIMARY KEY AUTOINCREMENT, label TEXT NOT NULL, databag LONGTEXT);';
  override readonly updateStatements = addedColumns(this.tableName);
}
