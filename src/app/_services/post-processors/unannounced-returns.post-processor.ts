import { Injectable } from '@angular/core';
import type { OrderItemType } from '../../_model/order-item';
import { ReturnedItem, StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { Row, RowsPostProcessor } from './rows-post-processor';

/** Goods that customers gave back without announcement. Every row counts. */
@Injectable({ providedIn: 'root' })
export class UnannouncedReturnsPostProcessor extends RowsPostProcessor {
  // The server's spelling.
  readonly name = 'formpi_unannoucedreturnorderitem';

  constructor(private readonly stock: StockService) {
    super();
  }

  protected async book(
    rows: readonly Row[],
    { formData, within }: Submission,
  ): Promise<readonly Row[] | undefined> {
    if (!rows.length) return undefined;
    const type = formData[`${this.name}_type`] as OrderItemType;
    const returned = rows.map((row, rowidx) => {
      const { amtdlv, comment, unit, matid: matId } = row as unknown as ReturnedItem & { matid?: number };
      return { rowidx, amtdlv, comment, unit, matId, type };
    });
    const booked = new Map(
      (await this.stock.addUnannouncedReturnItems(returned, within)).map((entry) => [entry.rowidx, entry]),
    );
    return rows.map((row, index) => {
      const entry = booked.get(index);
      return entry ? { ...row, newPosidx: entry.newPosIdx, assignedsjobid: entry.assignedSjobId } : row;
    });
  }
}
