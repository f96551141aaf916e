import { toAmount } from '../../_util/functions/to-amount';
import { toText } from '../../_util/functions/values';
import type { ClientStateService } from '../client-state/client-state.service';
import type { BookedSale, SoldItem, StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { difference, Row, RowChange, RowsPostProcessor } from './rows-post-processor';
import { tourOf } from './tour-of';

/** Base for goods that go from the load of the tour to the job: there they have another position index. */
export abstract class SoldItemsPostProcessor extends RowsPostProcessor {
  protected readonly keys = ['oiid', 'posidx'];
  /** The column with the sold amount. */
  protected abstract readonly amount: string;
  protected abstract readonly sale: Pick<SoldItem, 'isDrivingSale'>;

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
  ) {
    super();
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<readonly Row[]> {
    const tourId = tourOf(submission, this.clientState);
    const sold = changes.flatMap((change) => {
      const item = soldItem(change, this.amount);
      return item?.amt ? { ...item, tourId, ...this.sale } : [];
    });
    const sales = sold.length ? await this.stock.itemsSold(sold, submission.within, submission.jobs) : [];
    // Of an article that was sold out before, the row may have a position that is another one's by now.
    const booked = new Map(sales.map((sale) => [sale.oiid ?? sale.posIdx, sale]));
    return changes.flatMap((change) => {
      const { oiid, posidx } = change.row ?? {};
      return withBooking(change, booked.get(toAmount(oiid) ?? toText(posidx)));
    });
  }
}

/** Nothing when the amount has not changed. */
export function soldItem(
  change: RowChange,
  column: string,
): Pick<SoldItem, 'amt' | 'posidx' | 'oiid' | 'newPosidx'> | undefined {
  const amt = difference(change, column);
  const { row, former } = change;
  return amt === undefined
    ? undefined
    : {
        amt,
        posidx: toText((row ?? former)?.['posidx']) || undefined,
        oiid: toAmount((row ?? former)?.['oiid']),
        newPosidx: toText(former?.['newPosidx']) || undefined,
      };
}

/** The row as it is sent: it says where its goods are booked now, or since an earlier submission. */
export function withBooking(
  { row, former }: RowChange,
  booked: Pick<BookedSale, 'newPosIdx' | 'assignedSjobId'> | undefined,
): Row[] {
  if (!row) return [];
  if (booked) return [{ ...row, newPosidx: booked.newPosIdx, assignedsjobid: booked.assignedSjobId }];
  if (!former?.['newPosidx']) return [row];
  return [{ ...row, newPosidx: former['newPosidx'], assignedsjobid: former['assignedsjobid'] }];
}
