/*
 * Books the delivered amounts of a form's order items against the stock. The base class flattens
 * the groups through rowsOf, pairs the rows with the former ones and passes the changes to book,
 * which hands over those that differ in a single call.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../client-state/client-state.service';
import { StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { Row, RowChange, rowsIn, RowsPostProcessor } from './rows-post-processor';
import { soldItem } from './sold-items-post-processor';
import { tourOf } from './tour-of';

/** What was delivered of the ordered goods, job by job. Nothing delivered is an answer, too. */
@Injectable({ providedIn: 'root' })
export class OrderItemChecklistPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_orderitems_checklist';
  protected readonly keys = ['oiid', 'posidx'];

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
  ) {
    super();
  }

  protected override rowsOf(groups: unknown): Row[] {
    return rowsIn(groups).flatMap((group) => rowsIn(group['orderitems']));
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<undefined> {
    const tourId = tourOf(submission, this.clientState);
    const delivered = changes.flatMap((change) => {
      const item = soldItem(change, 'amtdlv');
      // The test is for the item and not for its amount: a new row with amtdlv 0 gives an item
      // with amt 0 and still counts, while an unchanged row gives none.
      return item ? { ...item, tourId } : [];
    });
    if (delivered.length) await this.stock.itemsSold(delivered, submission.within);
  }
}
