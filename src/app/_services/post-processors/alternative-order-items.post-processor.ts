/*
 * Supplies the shared booking of sold items with what differs for this field: its flag, the column
 * `amtdlv` as the amount, and a sale without values of its own.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../client-state/client-state.service';
import { StockService } from '../stock/stock.service';
import { SoldItemsPostProcessor } from './sold-items-post-processor';

/** Articles delivered in place of the ordered ones. */
@Injectable({ providedIn: 'root' })
export class AlternativeOrderItemsPostProcessor extends SoldItemsPostProcessor {
  readonly name = 'formpi_alternative_orderitems';
  protected readonly amount = 'amtdlv';
  protected readonly sale = {};

  constructor(clientState: ClientStateService, stock: StockService) {
    super(clientState, stock);
  }
}
