/*
 * Keeps the peripherals in the local database, where the column connectedmac belongs to the app
 * and not to the download. Saving a download works around it, a connection updates it alone, and a
 * reset empties it while the rows stay.
 */
import { Injectable } from '@angular/core';
import { Peripheral } from '../../_model/peripheral';
import { DbDaoService } from '../data/db-dao.service';
import { RecordTables } from '../data/record-tables';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { PeripheralDbTableDefinition } from './peripheral-db-table-definition';
import { PeripheralsDaoService } from './peripherals-dao.service';

@Injectable({ providedIn: 'root' })
export class PeripheralsDbDaoService extends DbDaoService<Peripheral> implements PeripheralsDaoService {
  readonly recordClass = Peripheral;

  constructor(
    tables: RecordTables,
    private readonly table: PeripheralDbTableDefinition,
    private readonly persistence: DbPersistenceService,
  ) {
    super(tables, { table, labelsOf: 'kez/Peripheral' });
  }

  override save(peripherals: Peripheral[], within?: DbTarget): Promise<void> {
    // Without naming this column, a sync would overwrite the keys learned from connections.
    return this.serverTable.saveAround(['connectedmac'], peripherals, within);
  }

  async updateConnectionStatus({ id, connectedMac }: Peripheral): Promise<void> {
    // An id that has no row changes nothing and raises no error. An empty string is stored as such
    // and must not become NULL, which the service reads as not paired.
    await this.persistence.executeQuery(await this.persistence.getKezDb(), {
      statement: `UPDATE ${this.table.tableName} SET connectedmac=? WHERE id=?`,
      parameters: [connectedMac, id.kezId],
    });
  }

  override async reset(): Promise<void> {
    // NULL and not '': afterwards no device is connected in the background until it has been
    // paired again.
    await this.persistence.executeQuery(await this.persistence.getKezDb(), {
      statement: `UPDATE ${this.table.tableName} SET connectedmac=NULL`,
    });
  }

  override toColumns(peripheral: Peripheral) {
    return {
      label: peripheral.label,
      name: peripheral.name,
      description: peripheral.description,
      type: peripheral.type,
      mac: peripheral.mac,
      softwareid: peripheral.softwareId,
      lookupname: peripheral.lookupName,
      connectedmac: peripheral.connectedMac,
    };
  }
}
