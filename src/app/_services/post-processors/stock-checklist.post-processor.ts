import { Injectable } from '@angular/core';
import { isDefinedAndNotNull } from '../../_util/functions/values';
import { OrderItemsService } from '../order-items/order-items.service';
import { StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { Row, rowsIn, RowsPostProcessor } from './rows-post-processor';

/** What a check of the vehicle found missing, and where things lie. */
@Injectable({ providedIn: 'root' })
export class StockChecklistPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_stock_checklist';

  constructor(
    private readonly stock: StockService,
    private readonly orderItems: OrderItemsService,
  ) {
    super();
  }

  protected async book(groups: readonly Row[], { within }: Submission): Promise<undefined> {
    const items = groups.flatMap((group) => rowsIn(group['items']));
    const valuesOf = <T>(column: string) =>
      items
        .filter((item) => isDefinedAndNotNull(item[column]))
        .map((item) => ({ value: item[column] as T, matId: item['matid'] as number | string }));

    const corrections = valuesOf<number | string>('correction').map(({ value: amt, matId }) => ({
      amt,
      matId,
    }));
    if (corrections.length) await this.stock.correctMaterial(corrections, within);
    const infos = valuesOf<string>('localStorageInfo').map(({ value: info, matId }) => ({ info, matId }));
    if (infos.length) await this.orderItems.updateOrderItemStorageInfos(infos, within);
  }
}
