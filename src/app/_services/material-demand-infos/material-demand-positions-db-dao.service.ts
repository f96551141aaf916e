/*
 * Maps the positions of material demands to rows of their table and back, with the base class
 * doing the database work. Plain values get one column each, while the references to demand,
 * delivery and material are split into columns and joined again on reading.
 */
import { Injectable } from '@angular/core';
import { MaterialDemandPosition } from '../../_model/material-demand-position';
import { DbDaoService } from '../data/db-dao.service';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { MaterialDemandPositionDbTableDefinition } from './material-demand-db-table-definitions';

@Injectable({ providedIn: 'root' })
export class MaterialDemandPositionsDbDaoService extends DbDaoService<MaterialDemandPosition> {
  readonly recordClass = MaterialDemandPosition;

  constructor(tables: RecordTables, table: MaterialDemandPositionDbTableDefinition) {
    super(tables, { table, labelsOf: 'kez/MaterialDemandPosition' });
  }

  /**
   * The keys have to match the table's columns, including the last four, which update entry 19
   * adds. The prefix 'materialdemand' stands for the pair materialdemandid and
   * materialdemandlabel.
   */
  override toColumns(position: MaterialDemandPosition) {
    return {
      label: position.label,
      ...referenceColumns('materialdemand', position.materialDemand),
      materialdescription: position.materialDescription,
      posstatus: position.posStatus,
      comment: position.comment,
      amount: position.amount,
      ...referenceColumns('materialdelivery', position.materialDelivery),
      ...referenceColumns('material', position.material),
      drawingparttnbr: position.drawingPartNumber,
      dlvinfopalletnbr: position.deliveryInfoPalletNumber,
      dlvinfoloadingorder: position.deliveryInfoLoadingOrder,
      dlvinfocomment: position.deliveryInfoComment,
    };
  }

  /**
   * The prefixes must be the same as in toColumns, or a reference would be looked for in columns
   * that do not exist. Plain values are not listed, as they need no joining.
   */
  override fromColumns(columns: Columns) {
    return {
      materialdemand: referenceFrom(columns, 'materialdemand'),
      materialdelivery: referenceFrom(columns, 'materialdelivery'),
      material: referenceFrom(columns, 'material'),
    };
  }
}
