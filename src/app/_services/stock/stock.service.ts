import { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { OrderItem, OrderItemType } from '../../_model/order-item';
import type { Stock } from '../../_model/stock';
import type { LoadedLater } from '../initialize/loaded-later';
import type { Servicejob } from '../../_model/servicejob';
import type { DbTarget } from '../persistence/db-target';

/** Goods that a form reports as sold or delivered. */
export interface SoldItem {
  /** Of goods that were booked before, only the difference. */
  amt: number | string;
  posidx: string | undefined;
  /** The number of the item, which keeps it when the back end gives its position to another one. */
  oiid?: number | undefined;
  /** Where they were booked before, if they came from the load of the tour. */
  newPosidx?: string | undefined;
  tourId: OrderItem['id'] | undefined;
  isDrivingSale?: boolean;
}

/** Under which position index and job sold goods are booked now. */
export interface BookedSale {
  posIdx: string;
  oiid?: number | undefined;
  newPosIdx: string | undefined;
  assignedSjobId: number | undefined;
}

/** Goods that a customer gave back without announcement. */
export interface ReturnedItem {
  rowidx: number;
  /** Of goods that were booked before, only the difference. */
  amtdlv: number | string;
  /** Where they were booked before. */
  newPosidx?: string | undefined;
  comment?: string | undefined;
  unit?: string | undefined;
  matId?: number | string | undefined;
  type: OrderItemType;
  /** The current one when it is absent. */
  tourId?: OrderItem['id'] | undefined;
}

export interface BookedReturn {
  rowidx: number;
  newPosIdx: string | undefined;
  assignedSjobId: number | undefined;
}

/** What a check of the vehicle found missing of an article. */
export interface StockCorrection {
  matId: number | string;
  amt: number | string;
}

export interface CorrectionsOfTour {
  /** The tour's server id. */
  ref?: number | undefined;
  corrections: StockCorrection[];
}

/** The goods in the vehicle of the current tour. */
export abstract class StockService implements LoadedLater {
  abstract whenLoaded(): Promise<void>;
  /** Absent until it has been worked out for the first time. */
  abstract readonly stock$: BehaviorSubject<Stock | undefined>;
  abstract readonly stockCorrections$: BehaviorSubject<CorrectionsOfTour[]>;
  /**
   * Books goods that were sold from the load of the tour, or delivered to the job that ordered them.
   * @param jobs of which one gets what is sold. Absent: those of the current stop
   */
  abstract itemsSold(
    soldItems: readonly SoldItem[],
    within?: DbTarget,
    jobs?: readonly Servicejob[],
  ): Promise<BookedSale[]>;
  /** @throws when there is no such tour, or when the catalogue knows neither the article nor a placeholder */
  abstract addUnannouncedReturnItems(
    returnItems: readonly ReturnedItem[],
    within?: DbTarget,
    jobs?: readonly Servicejob[],
  ): Promise<BookedReturn[]>;
  /** @param tourId the current one when it is absent */
  abstract correctMaterial(
    corrections: readonly StockCorrection[],
    within?: DbTarget,
    tourId?: KEZObjectId,
  ): Promise<void>;
  /** In kilograms. */
  abstract getCorrectionWeight(orderItems: readonly OrderItem[]): number;
}
