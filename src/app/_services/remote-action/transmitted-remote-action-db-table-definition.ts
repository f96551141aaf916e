/*
 * Describes the table sent_remote_actions through the hooks of DbTableDefinition, with columns
 * that come from FIRST_COLUMNS.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';
import { FIRST_COLUMNS } from './remote-action-row';

/** The log of the actions that the server has accepted. */
@Injectable({ providedIn: 'root' })
export class TransmittedRemoteActionDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'sent_remote_actions';
  readonly tableStructure = FIRST_COLUMNS;
  /**
   * The statement spells out the table's name, so a change of tableName has to be repeated in it.
   */
  override readonly updateStatements = new Map([
    [13, ['ALTER TABLE sent_remote_actions ADD COLUMN hideInDayProtocol BOOLEAN;']],
  ]);
}
