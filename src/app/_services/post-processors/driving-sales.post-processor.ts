/*
 * Sets up the inherited handling of sold items for rows that have the sold amount in the column
 * drivingsale, and marks what it books as a driving sale.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../client-state/client-state.service';
import { StockService } from '../stock/stock.service';
import { SoldItemsPostProcessor } from './sold-items-post-processor';

/** Goods sold from the vehicle. */
@Injectable({ providedIn: 'root' })
export class DrivingSalesPostProcessor extends SoldItemsPostProcessor {
  readonly name = 'formpi_drivingsales';
  protected readonly amount = 'drivingsale';
  protected readonly sale = { isDrivingSale: true };

  constructor(clientState: ClientStateService, stock: StockService) {
    super(clientState, stock);
  }
}
