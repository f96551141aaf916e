/*
 * Books unannounced returns and gives the rows back with the position under which their goods are
 * booked. The base class pairs the rows and later sends the result of book in place of the field's
 * value, so a failure in the stock service keeps the form from going out.
 */
import { Injectable } from '@angular/core';
import type { OrderItemType } from '../../_model/order-item';
import { toText } from '../../_util/functions/values';
import { ClientStateService } from '../client-state/client-state.service';
import { ReturnedItem, StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { difference, Row, RowChange, RowsPostProcessor } from './rows-post-processor';
import { withBooking } from './sold-items-post-processor';
import { tourOf } from './tour-of';

/** Goods that customers gave back without announcement. Every row counts. */
@Injectable({ providedIn: 'root' })
export class UnannouncedReturnsPostProcessor extends RowsPostProcessor {
  // The server's spelling.
  readonly name = 'formpi_unannoucedreturnorderitem';
  /**
   * After a first submission newPosidx tells apart two rows of the same material, which matid
   * alone cannot.
   */
  protected readonly keys = ['newPosidx', 'matid'];

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
  ) {
    super();
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<readonly Row[]> {
    const tourId = tourOf(submission, this.clientState);
    const type = submission.formData[`${this.name}_type`] as OrderItemType;
    const returned = changes.flatMap((change, rowidx) => {
      const { row, former } = change;
      const amtdlv = difference(change, 'amtdlv') ?? 0;
      // A new row is booked even with amount 0, a known one just for its difference: 3 before and
      // 5 now give 2 for the former position.
      if (former && !amtdlv) return [];
      const { comment, unit, matid: matId } = (row ?? {}) as Partial<ReturnedItem> & { matid?: number };
      const newPosidx = toText(former?.['newPosidx']) || undefined;
      return { rowidx, amtdlv, newPosidx, comment, unit, matId, type, tourId };
    });
    const entries = returned.length
      ? await this.stock.addUnannouncedReturnItems(returned, submission.within, submission.jobs)
      : [];
    // The index in changes links each entry to its row, so both passes must go over the same
    // array.
    const booked = new Map(entries.map((entry) => [entry.rowidx, entry]));
    return changes.flatMap((change, index) => withBooking(change, booked.get(index)));
  }
}
