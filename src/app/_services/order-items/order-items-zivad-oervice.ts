/*
 * Keeps the order items as a list in memory and books changes to it and to the storage. Each
 * change runs in a booking that hands its transaction to the steps, so that a step reads what
 * earlier ones have written. Lookups outside a transaction go to the list or to indexes over it. A
 * download replaces the records of the server, and what the device knows is then carried over in
 * two steps: first for items the server already had, then for the device's own items that came
 * back.
 */
import { Injectable } from '@angular/core';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { OrderItem } from '../../_model/order-item';
import { groupBy } from '../../_util/functions/group-by';
import { toAmount } from '../../_util/functions/to-amount';
import { isValueSet, toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BookedDataService } from '../data/booked-data.service';
import { DownloadService } from '../data/download.service';
import { ID_MATCH, IdIndex } from '../data/id-index';
import { ListIndex } from '../data/list-index';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { OrderItemsDaoService } from './order-items-dao.service';
import { OrderItemsService, StorageInfo } from './order-items.service';

@Injectable({ providedIn: 'root' })
export class OrderItemsZivadOervice extends BookedDataService<OrderItem> implements OrderItemsService {
  readonly serviceName = 'OrderItemsZivadOervice';
  readonly orderItems$ = this.data$;
  protected readonly dataName = 'OrderItems';
  private readonly byId = new IdIndex(this.orderItems$, ID_MATCH.loose);
  private readonly byServicejob = new ListIndex(this.orderItems$, ({ servicejob }) => servicejob?.id.kezId);
  /**
   * Items without a tour are filed under null, not undefined, so a tour id without a `kezId` does
   * not find them. `byServicejob` differs on purpose: there such an id finds the items without a
   * job.
   */
  private readonly byTour = new ListIndex(this.orderItems$, ({ tour }) => (tour ? tour.id.kezId : null));

  constructor(
    logger: LoggingService,
    dao: OrderItemsDaoService,
    downloads: DownloadService,
    private readonly appParameterService: AppParameterService,
  ) {
    super(logger, dao, downloads);
  }

  getOrderItemById(id: KEZObjectId | undefined): OrderItem | undefined {
    return this.byId.find(id);
  }

  getOrderItemByPosIdxAndTourId(
    posidx: string | undefined,
    tourId: KEZObjectId | undefined,
  ): OrderItem | undefined {
    if (!posidx || !tourId) return undefined;
    return this.orderItems$.value.find(
      (item) => item.posidx === posidx && item.tour && KEZObject.equals(item.tour.id, tourId),
    );
  }

  getOrderItemsByServicejobId(servicejobId: KEZObjectId | undefined): OrderItem[] {
    return servicejobId ? this.byServicejob.get(servicejobId.kezId) : [];
  }

  getOrderItemsByTourId(tourId: KEZObjectId | undefined, within?: DbTarget): OrderItem[] {
    if (!tourId) return [];
    // The index follows `orderItems$` and knows nothing of a transaction, so a call within one has
    // to filter the transaction's records.
    if (!within) return this.byTour.get(tourId.kezId);
    return this.recordsIn(within).filter(({ tour }) => tour && KEZObject.equals(tour.id, tourId));
  }

  /**
   * Replaces the items of the last download. An item of this device that comes back from the back end goes over into
   * that copy, with what the device knows of it. Amounts that the device has booked stay until they are reported.
   */
  async updateOrderItems(orderItemsDto: unknown, within?: DbTarget): Promise<void> {
    // The order matters: the old records go before the new ones come in, and the last two steps
    // need the received items. Both compare them with `orderItems$`, which must still hold the
    // items from before the download at that point.
    await this.book(async (transaction) => {
      await this.dao.clearServerRecords(transaction);
      const received = await this.receive(orderItemsDto, transaction);
      await this.keepUnreported(received, transaction);
      await this.takeOver(received, transaction);
    }, within);
  }

  async updateOrCreateOrderItem(orderItem: OrderItem, within?: DbTarget): Promise<OrderItem> {
    await this.updateOrCreateOrderItems([orderItem], within);
    return orderItem;
  }

  async updateOrCreateOrderItems(orderItems: readonly OrderItem[], within?: DbTarget): Promise<void> {
    if (!orderItems.length) return;
    await this.book(async (transaction) => {
      // Only an item with neither an id nor a position gets a new position; one that the caller
      // has set is kept.
      const unplaced = orderItems.filter((item) => item.getKezId() === undefined && !isValueSet(item.posidx));
      const ofTours = groupBy(unplaced, ({ tour }) => tour?.getKezId());
      // Runs inside the booking, so that calls made at the same time do not draw the same number.
      // Each tour counts on its own, and its items are numbered in one go.
      for (const items of ofTours.values()) this.createPosIdxs(items, transaction);
      await this.put(orderItems, transaction);
    }, within);
  }

  async updateOrderItemStorageInfos(storageInfos: readonly StorageInfo[], within?: DbTarget): Promise<void> {
    const infos = new Map<string, string>();
    // The first info that is not empty wins: "left" and then "right" for article 5 leaves "left".
    // As keys are text, the number 5 and the text "5" are the same article.
    for (const { info, matId } of storageInfos) infos.set(toText(matId), infos.get(toText(matId)) || info);
    await this.book(async (transaction) => {
      const changed = this.recordsIn(transaction).flatMap((item) => {
        const info = infos.get(toText(item.material?.id.kezId));
        // Items left out here are not written again.
        if (!info || item.localStorageInfo) return [];
        const copy = item.copy();
        copy.localStorageInfo = info;
        return copy;
      });
      await this.put(changed, transaction);
    }, within);
  }

  createPosIdxForOrderItem(orderItem: OrderItem, within?: DbTarget): OrderItem {
    this.createPosIdxs([orderItem], within);
    return orderItem;
  }

  /** For items of the same tour. */
  private createPosIdxs(orderItems: readonly OrderItem[], within: DbTarget | undefined): void {
    const parameters = this.appParameterService.appParameters$.value;
    // An empty prefix that is set stays empty. Positions are then plain numbers: with a start of 5
    // and "10" and "app99" taken, only "10" counts and the next is "11".
    const prefix = toText(parameters?.['kezmc.orderitems.posidx.generate.prefix'] ?? 'app');
    // The highest number in use, or the start if that is higher. With a start of 100 and "app100",
    // "app103", "appx" and "app" taken, it ends at 103 and the next position is "app104".
    let last = toAmount(parameters?.['kezmc.orderitems.posidx.generate.startat']) ?? 10_000;
    for (const { posidx } of this.getOrderItemsByTourId(orderItems[0]?.tour?.id, within)) {
      const text = toText(posidx);
      const number = text.startsWith(prefix) ? text.slice(prefix.length) : '';
      if (/^\d+$/.test(number)) last = Math.max(last, Number(number));
    }
    // Counts up before use, so the start itself is not given out: 10000 leads to "app10001".
    for (const item of orderItems) item.posidx = `${prefix}${++last}`;
  }

  /**
   * Writes booked amounts of server items into the fresh copies with the same id. Own items are
   * left to `takeOver`, as they have no id of the server to be found by.
   */
  private async keepUnreported(received: readonly OrderItem[], transaction: DbTarget): Promise<void> {
    const unreported = new Map(
      this.orderItems$.value
        .filter((item) => item.isUnreported && !item.isLocal())
        .map((item) => [item.id.kezId, item]),
    );
    if (!unreported.size) return;
    const kept = received.flatMap((item) => {
      const held = unreported.get(item.id.kezId);
      if (held) item.keepAmounts(held);
      return held ? item : [];
    });
    await this.dao.saveChanges(kept, transaction);
  }

  /**
   * Pairs own items with received ones by position, tour and material. If the device has booked 3
   * on its "app10001" and the server sends that item as 701 with 1, then 701 goes on with 3 and
   * the own item is removed.
   */
  private async takeOver(received: readonly OrderItem[], transaction: DbTarget): Promise<void> {
    const own = this.orderItems$.value.filter((item) => item.isLocal());
    if (!own.length) return;
    const byPosidx = groupBy(received, ({ posidx }) => posidx);
    const pairs = own.flatMap((item) => {
      const taken = byPosidx.get(item.posidx)?.find((other) => isSame(item, other));
      return taken ? { item, taken } : [];
    });
    for (const { item, taken } of pairs) {
      taken.takeLocalStatusOf(item);
      if (item.isUnreported) taken.keepAmounts(item);
    }
    await this.dao.saveChanges(
      pairs.map(({ taken }) => taken),
      transaction,
    );
    // Without this the same goods would be listed twice, as own item and as received copy.
    await this.remove(
      pairs.map(({ item }) => item),
      transaction,
    );
  }
}

/**
 * The position alone is not enough, as every tour starts from the same number. Two items that both
 * lack a tour or a material agree in it.
 */
function isSame(item: OrderItem, other: OrderItem): boolean {
  return item.tour?.id.kezId === other.tour?.id.kezId && item.material?.id.kezId === other.material?.id.kezId;
}
