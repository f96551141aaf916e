import type { KEZObjectId } from '../../_model/kez-object-id';
import type { OrderItem } from '../../_model/order-item';
import { toText } from '../../_util/functions/values';
import type { DbTarget } from '../persistence/db-target';
import type { OrderItemsService } from './order-items.service';

/** What one booking makes of the order items. They are looked up in a table and stored together: a tour may have thousands. */
export class OrderItemChanges {
  private readonly tours = new Map<KEZObjectId['kezId'], Map<string, OrderItem>>();
  private readonly changed = new Set<OrderItem>();
  private readonly places = new Map<OrderItem['id']['kezId'], string>();

  constructor(
    private readonly orderItems: OrderItemsService,
    private readonly within: DbTarget,
  ) {}

  /**
   * The item, to be changed by the caller.
   * @param kezId finds it also when the back end has given it another position since
   */
  edit(posidx: string | undefined, tourId: KEZObjectId | undefined, kezId?: number): OrderItem | undefined {
    if (!posidx || !tourId) return undefined;
    const ofTour = this.itemsOf(tourId);
    const place = (kezId && this.places.get(kezId)) || posidx;
    const item = ofTour.get(place);
    if (!item || this.changed.has(item)) return item;
    const copy = item.copy();
    ofTour.set(place, copy);
    return this.add(copy);
  }

  /** A new item has its position index when all are stored. */
  add(item: OrderItem): OrderItem {
    this.changed.add(item);
    return item;
  }

  store(): Promise<void> {
    return this.orderItems.updateOrCreateOrderItems([...this.changed], this.within);
  }

  private itemsOf(tourId: KEZObjectId): Map<string, OrderItem> {
    let ofTour = this.tours.get(tourId.kezId);
    if (!ofTour) {
      ofTour = new Map();
      for (const item of this.orderItems.getOrderItemsByTourId(tourId, this.within)) {
        const posidx = toText(item.posidx);
        if (!ofTour.has(posidx)) ofTour.set(posidx, item);
        this.places.set(item.id.kezId, posidx);
      }
      this.tours.set(tourId.kezId, ofTour);
    }
    return ofTour;
  }
}
