/*
 * Gives the name and the SQL columns of the table for tour stops. `tourid` and `tourlabel`
 * together hold the reference to the tour.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class TourStopDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'tourstops';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  label TEXT NOT NULL,
  databag LONGTEXT,
  tourid BIGINT(20),
  tourlabel TEXT
);`;
}
