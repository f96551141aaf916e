/*
 * Shows an entry when any job of the current stop has an order item of the wanted type. The type
 * is a field, so that a subclass can ask the same question about another one.
 */
import { Injectable } from '@angular/core';
import { OrderItemType } from '../../../_model/order-item';
import { ClientStateService } from '../../client-state/client-state.service';
import { OrderItemsService } from '../../order-items/order-items.service';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class HasDeliveryItemsVisibilityService extends VisibilityRuleService {
  /**
   * Declared as string, since the inferred literal type would not let a subclass give another
   * name.
   */
  readonly name: string = 'hasDeliveryItems';
  protected readonly type: OrderItemType = OrderItemType.DEFAULT;

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tourStopsService: TourStopsService,
    private readonly orderItemsService: OrderItemsService,
  ) {
    super();
  }

  isVisible(): boolean {
    const stop = this.tourStopsService.getTourStopById(this.clientState.theState.value?.tourStopId);
    // Without a current stop there are no jobs to look at, and the answer is false.
    return (stop?.servicejobIds ?? []).some((id) =>
      this.orderItemsService.getOrderItemsByServicejobId(id).some(({ type }) => type === `${this.type}`),
    );
  }
}
