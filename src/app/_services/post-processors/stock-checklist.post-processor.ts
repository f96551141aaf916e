/*
 * Books the stock corrections of a vehicle check and then stores where the materials lie. Both
 * come from the same rows, which rowsOf takes out of their groups and the base class pairs by
 * matid. The request gets no further values.
 */
import { Injectable } from '@angular/core';
import { isDefinedAndNotNull } from '../../_util/functions/values';
import { ClientStateService } from '../client-state/client-state.service';
import { OrderItemsService } from '../order-items/order-items.service';
import { StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { difference, Row, RowChange, rowsIn, RowsPostProcessor } from './rows-post-processor';
import { tourOf } from './tour-of';

/** What a check of the vehicle found missing, and where things lie. */
@Injectable({ providedIn: 'root' })
export class StockChecklistPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_stock_checklist';
  protected readonly keys = ['matid'];

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
    private readonly orderItems: OrderItemsService,
  ) {
    super();
  }

  protected override rowsOf(groups: unknown): Row[] {
    return rowsIn(groups).flatMap((group) => rowsIn(group['items']));
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<undefined> {
    const { within } = submission;
    const corrections = changes.flatMap((change) => {
      // With a correction of -3 booked before and -1 now, amt is 2. A first correction of 0 is
      // passed on as well, since just an unchanged amount gives undefined.
      const amt = difference(change, 'correction');
      return amt === undefined ? [] : { amt, matId: (change.row ?? change.former)?.['matid'] as number };
    });
    const tour = tourOf(submission, this.clientState);
    if (corrections.length) await this.stock.correctMaterial(corrections, within, tour);
    // Storage infos are not compared with the former ones: a row that is sent with one writes it
    // again. A row that is gone has none to give, so what it stored earlier is left alone.
    const infos = changes.flatMap(({ row }) =>
      isDefinedAndNotNull(row?.['localStorageInfo'])
        ? { info: row['localStorageInfo'] as string, matId: row['matid'] as number }
        : [],
    );
    if (infos.length) await this.orderItems.updateOrderItemStorageInfos(infos, within);
  }
}
