/*
 * Describes the table of waiting actions: `FIRST_COLUMNS` gives its first shape, and the numbered
 * statements add the columns that came later.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { FIRST_COLUMNS } from './remote-action-row';

/** The outbox. */
@Injectable({ providedIn: 'root' })
export class RemoteActionDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'remote_actions';
  readonly tableStructure = FIRST_COLUMNS;
  /**
   * Rows that exist when a column is added hold NULL in it.
   */
  override readonly updateStatements = new Map([
    [11, ['ALTER TABLE remote_actions ADD COLUMN afterSendAction TEXT;']],
    [12, ['ALTER TABLE remote_actions ADD COLUMN hideInDayProtocol BOOLEAN;']],
    [15, ['ALTER TABLE remote_actions ADD COLUMN pi_delayFilesDeletion BOOLEAN;']],
  ]);
}
