import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { OrderItem } from '../../_model/order-item';
import type { DbTarget } from '../persistence/db-target';

export interface StorageInfo {
  /** Where goods of the article lie in the vehicle. */
  info: string;
  matId: number | string;
}

/**
 * The goods of the jobs and tours: those of the last download and those that the device booked. Who changes an item
 * changes a copy of it (`copy`) and stores that. Bookings `within` a transaction see those before them in it.
 */
export abstract class OrderItemsService {
  abstract readonly orderItems$: BehaviorSubject<OrderItem[]>;
  /** The number 17 matches the text "17". */
  abstract getOrderItemById(id: KEZObjectId | undefined): OrderItem | undefined;
  /** @param posidx must match exactly */
  abstract getOrderItemByPosIdxAndTourId(
    posidx: string | undefined,
    tourId: KEZObjectId | undefined,
  ): OrderItem | undefined;
  /** For the id of an object that the server does not know: the items without a job. */
  abstract getOrderItemsByServicejobId(servicejobId: KEZObjectId | undefined): OrderItem[];
  abstract getOrderItemsByTourId(tourId: KEZObjectId | undefined, within?: DbTarget): OrderItem[];
  /**
   * Stores a changed item, or a new one, which gets a position index and an id.
   * @throws when a new one could not be stored
   */
  abstract updateOrCreateOrderItem(orderItem: OrderItem, within?: DbTarget): Promise<OrderItem>;
  /** The same for many at once, which takes hardly longer than for one. */
  abstract updateOrCreateOrderItems(orderItems: readonly OrderItem[], within?: DbTarget): Promise<void>;
  /** Fills in where goods lie, for items of which that is not known. */
  abstract updateOrderItemStorageInfos(
    storageInfos: readonly StorageInfo[],
    within?: DbTarget,
  ): Promise<void>;
  /** Gives the item the next position index of its tour. */
  abstract createPosIdxForOrderItem(orderItem: OrderItem, within?: DbTarget): OrderItem;
}
