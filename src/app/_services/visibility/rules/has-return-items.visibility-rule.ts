/*
 * Asks the question of the delivery rule for return items: the inherited `isVisible` reads the
 * type overridden here.
 */
import { Injectable } from '@angular/core';
import { OrderItemType } from '../../../_model/order-item';
import { HasDeliveryItemsVisibilityService } from './has-delivery-items.visibility-rule';

@Injectable({ providedIn: 'root' })
export class HasReturnItemsVisibilityService extends HasDeliveryItemsVisibilityService {
  override readonly name = 'hasReturnItems';
  protected override readonly type = OrderItemType.RETURN;
}
