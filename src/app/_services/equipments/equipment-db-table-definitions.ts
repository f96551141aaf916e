/*
 * Describes two tables, one for equipment in general and one for equipment created on this device.
 * They share one structure because the DAO hands both to its base class with a single column
 * mapping.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

const STRUCTURE =
  '(id BIGINT(20) PRIMARY KEY null, label TEXT NOT NULL, databag LONGTEXT, branchid BIGINT(20), branchlabel TEXT, equipmentclass TEXT, installationsite TEXT);';

@Injectable({ providedIn: 'root' })
export class EquipmentDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'equipments';
  readonly tableStructure = STRUCTURE;
}

/** Created on this device. */
@Injectable({ providedIn: 'root' })
export class LocalEquipmentDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'local_equipments';
  readonly tableStructure = STRUCTURE;
}
