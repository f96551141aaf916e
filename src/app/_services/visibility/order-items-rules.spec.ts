/*
 * Checks the delivery and the return rule side by side against the same stop, with plain objects
 * in place of the three services.
 */
import { BehaviorSubject } from 'rxjs';
import { OrderItem } from '../../_model/order-item';
import { TourStop } from '../../_model/tour-stop';
import type { ClientStateService } from '../client-state/client-state.service';
import type { OrderItemsService } from '../order-items/order-items.service';
import type { TourStopsService } from '../tour-stop/tour-stops.service';
import { HasDeliveryItemsVisibilityService } from './rules/has-delivery-items.visibility-rule';
import { HasReturnItemsVisibilityService } from './rules/has-return-items.visibility-rule';

// An item without a type counts as one to deliver. A type that neither rule looks for, as in the
// third row, shows neither.
it.each([
  [[undefined], true, false],
  [['OITRT', 'OITDF'], true, true],
  [['OITDP'], false, false],
  [[], false, false],
])('a stop with the order items %j has some to deliver: %s, to take back: %s', (types, deliver, takeBack) => {
  const stop = TourStop.fromDto({ id: 91, sjidlist: '500_501' });
  const services = [
    { theState: new BehaviorSubject({ tourStopId: stop.id }) } as unknown as ClientStateService,
    { getTourStopById: () => stop } as unknown as TourStopsService,
    {
      // The first job of the stop, 500, has no items, so a rule that looked only at the first job
      // would fail here.
      getOrderItemsByServicejobId: ({ kezId }: { kezId: number }) =>
        kezId === 501 ? types.map((type) => OrderItem.fromDto({ type })) : [],
    } as unknown as OrderItemsService,
  ] as const;
  expect([
    new HasDeliveryItemsVisibilityService(...services).isVisible(),
    new HasReturnItemsVisibilityService(...services).isVisible(),
  ]).toEqual([deliver, takeBack]);
});
