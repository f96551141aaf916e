/*
 * Defines the tables for material demands, their positions and the deliveries. Each class gives a
 * structure and a map of update statements, in which entry 18 creates the table and entry 19,
 * where there is one, adds columns. The entries build on each other, so 18 has to run before 19.
 */
import { Injectable } from '@angular/core';
import { DbTableDefinition } from '../persistence/db-table-definition';

@Injectable({ providedIn: 'root' })
export class MaterialDemandDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'materialdemand';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  databag LONGTEXT,
  label TEXT,
  servicejobid BIGINT(20),
  servicejoblabel TEXT,
  demandstatus TEXT,
  demandnumber TEXT,
  demanddate DOUBLE,
  assignedemployeeid BIGINT(20),
  assignedemployeelabel TEXT,
  requestedbyemployeeid BIGINT(20),
  requestedbyemployeelabel TEXT
);`;
  /**
   * Fields are initialised from top to bottom, so tableName has to stay above this map: the ALTER
   * statement reads it at once. The column extid is absent from the structure above, because
   * adding a column that already exists fails.
   */
  override readonly updateStatements = new Map([
    [18, [this.createStatement]],
    [19, [`ALTER TABLE ${this.tableName} ADD COLUMN extid VARCHAR(255);`]],
  ]);
}

@Injectable({ providedIn: 'root' })
export class MaterialDemandPositionDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'materialdemandposition';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  databag LONGTEXT,
  label TEXT,
  materialdemandid BIGINT(20),
  materialdemandlabel TEXT,
  materialdescription TEXT,
  posstatus TEXT,
  comment TEXT,
  amount DOUBLE,
  materialdeliveryid BIGINT(20),
  materialdeliverylabel TEXT,
  materialid BIGINT(20),
  materiallabel TEXT
);`;
  /**
   * Entry 19 becomes four statements with one column each, for example ALTER TABLE
   * materialdemandposition ADD COLUMN dlvinfopalletnbr VARCHAR(35);. As with the demands, these
   * columns are not part of the structure above.
   */
  override readonly updateStatements = new Map([
    [18, [this.createStatement]],
    [
      19,
      [
        'drawingparttnbr VARCHAR(255)',
        'dlvinfopalletnbr VARCHAR(35)',
        'dlvinfoloadingorder VARCHAR(20)',
        'dlvinfocomment VARCHAR(255)',
      ].map((column) => `ALTER TABLE ${this.tableName} ADD COLUMN ${column};`),
    ],
  ]);
}

@Injectable({ providedIn: 'root' })
export class MaterialDeliveriesDbTableDefinition extends DbTableDefinition {
  readonly tableName = 'materialdelivery';
  readonly tableStructure = `(
  id BIGINT(20) PRIMARY KEY null,
  databag LONGTEXT,
  label TEXT,
  carid BIGINT(20),
  carlabel TEXT,
  description TEXT,
  deliverydate DOUBLE
);`;
  override readonly updateStatements = new Map([[18, [this.createStatement]]]);
}
