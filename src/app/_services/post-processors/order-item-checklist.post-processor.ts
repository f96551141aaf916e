import { Injectable } from '@angular/core';
import { isDefinedAndNotNull } from '../../_util/functions/values';
import { ClientStateService } from '../client-state/client-state.service';
import { StockService } from '../stock/stock.service';
import type { Submission } from './post-processor';
import { Row, rowsIn, RowsPostProcessor } from './rows-post-processor';
import { soldItem } from './sold-items-post-processor';

/** What was delivered of the ordered goods, job by job. Nothing delivered is an answer, too. */
@Injectable({ providedIn: 'root' })
export class OrderItemChecklistPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_orderitems_checklist';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly stock: StockService,
  ) {
    super();
  }

  protected async book(groups: readonly Row[], { within }: Submission): Promise<undefined> {
    const tourId = this.clientState.theState.value?.tourId;
    const delivered = groups
      .flatMap((group) => rowsIn(group['orderitems']))
      .filter((row) => isDefinedAndNotNull(row['amtdlv']))
      .map((row) => ({ ...soldItem(row, 'amtdlv'), tourId }));
    if (delivered.length) await this.stock.itemsSold(delivered, within);
  }
}
