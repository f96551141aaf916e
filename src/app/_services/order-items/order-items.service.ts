import type { KEZObjectId } from '../../_model/kez-object-id';

/** The goods that the jobs deliver and take back. */
export abstract class OrderItemsService {
  abstract getOrderItemsByTourId(tourId: KEZObjectId | undefined): { getCurrentWeight(): number }[];
}
