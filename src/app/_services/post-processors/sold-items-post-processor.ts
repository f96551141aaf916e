import { toText } from '../../_util/functions/values';
import type { ClientStateService } from '../client-state/client-state.service';
import type { SoldItem, StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { Row, RowsPostProcessor } from './rows-post-processor';

/** Base for goods that go from the load of the tour to the job: there they have another position index. */
export abstract class SoldItemsPostProcessor extends RowsPostProcessor {
  /** The column with the sold amount. */
  protected abstract readonly amount: string;
  protected abstract readonly sale: Pick<SoldItem, 'isDrivingSale'>;

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
  ) {
    super();
  }

  protected async book(rows: readonly Row[], { within }: Submission): Promise<readonly Row[] | undefined> {
    const tourId = this.clientState.theState.value?.tourId;
    const sold = rows
      .filter((row) => row[this.amount])
      .map((row) => ({ ...soldItem(row, this.amount), tourId, ...this.sale }));
    if (!sold.length) return undefined;
    const booked = new Map(
      (await this.stock.itemsSold(sold, within)).map((entry) => [toText(entry.posIdx), entry]),
    );
    return rows.map((row) => {
      const entry = booked.get(toText(row['posidx']));
      return entry ? { ...row, newPosidx: entry.newPosIdx, assignedsjobid: entry.assignedSjobId } : row;
    });
  }
}

export function soldItem(row: Row, amount: string): Pick<SoldItem, 'amt' | 'posidx'> {
  return { amt: row[amount] as number | string, posidx: toText(row['posidx']) || undefined };
}
