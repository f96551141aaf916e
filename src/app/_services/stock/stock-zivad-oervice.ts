/*
 * Keeps the stock of the current tour in step with the order items, the catalogue and the
 * corrections, and books sales, returns and corrections. Bookings run in a transaction: order
 * items are edited through OrderItemChanges and stored at its end, while corrections are kept
 * under one key for all tours. Changes from outside lead to a rebuild in a microtask, but a
 * booking with its own transaction rebuilds at once. No stock is published before whenLoaded has
 * seen the catalogue.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, distinctUntilChanged, map, merge } from 'rxjs';
import type { Databag, KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { OrderItem } from '../../_model/order-item';
import type { Servicejob } from '../../_model/servicejob';
import type { Stock } from '../../_model/stock';
import { addAmounts, toAmount } from '../../_util/functions/to-amount';
import { toText } from '../../_util/functions/values';
import { NOXUtils } from '../../_util/nox-utils';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ClientStateService } from '../client-state/client-state.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import { MaterialsService } from '../materials/materials.service';
import { OrderItemChanges } from '../order-items/order-item-changes';
import { OrderItemsService } from '../order-items/order-items.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import type { Resetable } from '../reset/resetable';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourService } from '../tour/tour.service';
import { stockOfTour } from './stock-of-tour';
import {
  BookedReturn,
  BookedSale,
  CorrectionsOfTour,
  ReturnedItem,
  SoldItem,
  StockCorrection,
  StockService,
} from './stock.service';

const CORRECTIONS_KEY = 'stock_corrections';

@Injectable({ providedIn: 'root' })
export class StockZivadOervice extends LocalDataService implements StockService, Resetable {
  readonly serviceName = 'StockZivadOervice';
  readonly stock$ = new BehaviorSubject<Stock | undefined>(undefined);
  readonly stockCorrections$ = new BehaviorSubject<CorrectionsOfTour[]>([]);
  /** The corrections as open transactions see them. */
  private readonly drafts = new WeakMap<DbTarget, CorrectionsOfTour[]>();
  /**
   * Set while a microtask waits to rebuild. A direct rebuild clears it, so the waiting one then
   * does nothing.
   */
  private isRebuildDue = false;
  /**
   * Until this is true, rebuild publishes nothing and stock$ keeps its undefined.
   */
  private hasCatalogue = false;

  constructor(
    logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly keyValues: CommittedKeyValuesService,
    private readonly appParameterService: AppParameterService,
    private readonly clientStateService: ClientStateService,
    private readonly orderItemsService: OrderItemsService,
    private readonly materialsService: MaterialsService,
    private readonly servicejobsService: ServicejobsService,
    private readonly tourService: TourService,
  ) {
    super(logger);
    // Reduced to the id of the tour, so that other changes of the client state do not work the
    // stock out again.
    const tour$ = clientStateService.theState.pipe(
      map((state) => state?.tourId?.kezId),
      distinctUntilChanged(),
    );
    merge(tour$, orderItemsService.orderItems$, materialsService.materials$).subscribe(() =>
      this.rebuildSoon(),
    );
  }

  async whenLoaded(): Promise<void> {
    await this.materialsService.whenLoaded();
    this.hasCatalogue = true;
    // Rebuilds only if there is no stock yet. Later calls, such as those before each booking, cost
    // no further rebuild.
    if (!this.stock$.value) this.rebuild();
  }

  async itemsSold(
    soldItems: readonly SoldItem[],
    within?: DbTarget,
    jobs = this.jobsAtStop,
  ): Promise<BookedSale[]> {
    // Goods that are sold go to a job that is not for returns. If the stop has none, they are
    // booked without a job.
    const job = NOXUtils.getAnyNonReturnTransportTypeSjob(jobs);
    return this.book(async (transaction) => {
      const changes = new OrderItemChanges(this.orderItemsService, transaction);
      const sales: { posIdx: string; oiid: number | undefined; sold: OrderItem }[] = [];
      for (const { amt, posidx, oiid, newPosidx, tourId, isDrivingSale } of soldItems) {
        const item = changes.edit(posidx, tourId, oiid);
        // A row whose item cannot be found is skipped and has no counterpart in the result, so
        // callers must match by posIdx and not by index.
        if (!posidx || !item) continue;
        // A negative amount takes back part of an earlier booking, as the forms report
        // differences.
        const amount = toAmount(amt) ?? 0;
        // The job already ordered these goods, so only the delivered amount grows. No item is
        // created and no sale is reported.
        if (item.servicejob) deliver(item, amount);
        else {
          unload(item, amount);
          // Goods that were booked before are added to the item made then. Otherwise a new one is
          // made: selling 3 of a load of 10 leaves 7 ordered on the load and gives an item with 0
          // ordered and 3 delivered.
          const sold =
            changes.edit(newPosidx, tourId) ?? changes.add(this.soldFrom(item, job, isDrivingSale));
          deliver(sold, amount);
          sales.push({ posIdx: posidx, oiid, sold });
        }
      }
      await changes.store();
      // The position and job are read from the items after they have been stored.
      return sales.map(({ sold, ...asked }) => ({ ...asked, ...placeOf(sold) }));
    }, within);
  }

  async addUnannouncedReturnItems(
    returnItems: readonly ReturnedItem[],
    within?: DbTarget,
    jobs = this.jobsAtStop,
  ): Promise<BookedReturn[]> {
    const job = NOXUtils.getAnyReturnTransportTypeSjob(jobs);
    return this.book(async (transaction) => {
      const changes = new OrderItemChanges(this.orderItemsService, transaction);
      const returns = returnItems.map((row) => {
        const tour = this.tourService.getTourById(row.tourId ?? this.tourId);
        // Thrown inside the transaction, so the rows before this one are not stored either.
        if (!tour) throw new Error('Goods can only be taken back on a tour');
        const item = changes.edit(row.newPosidx, tour.id) ?? changes.add(this.returned(row, tour, job));
        deliver(item, toAmount(row.amtdlv) ?? 0);
        return { rowidx: row.rowidx, item };
      });
      await changes.store();
      return returns.map(({ rowidx, item }) => ({ rowidx, ...placeOf(item) }));
    }, within);
  }

  async correctMaterial(
    corrections: readonly StockCorrection[],
    within?: DbTarget,
    tourId = this.tourId,
  ): Promise<void> {
    const ref = tourId?.kezId;
    await this.book(async (transaction) => {
      // A second correction within the same transaction must build on the first, which is not
      // published yet. Reading only the published list would lose it.
      const before = this.drafts.get(transaction) ?? this.stockCorrections$.value;
      const ofTour = before.find((entry) => entry.ref === ref)?.corrections ?? [];
      const entry = { ref, corrections: addCorrections(ofTour, corrections) };
      // The list is stored as a whole, so the entries of other tours have to be carried over.
      const after = [...before.filter((other) => other.ref !== ref), entry];
      this.drafts.set(transaction, after);
      await this.keyValues.store(CORRECTIONS_KEY, after, transaction);
      // Published only after the commit. If the transaction is taken back, the subject still holds
      // the former list.
      transaction.afterCommit(() => this.takeCorrections(after));
    }, within);
  }

  getCorrectionWeight(orderItems: readonly OrderItem[]): number {
    return this.corrections.reduce((total, { matId, amt }) => {
      // The weight of one piece comes from the first order item of the article. A correction for
      // an article without an order item adds nothing: 3 missing pieces at 25 kg count 75,
      // whatever else is missing of unlisted ones.
      const item = orderItems.find(({ material }) => material && toText(material.id.kezId) === toText(matId));
      return total + (item?.getWeightOfArticle() ?? 0) * (toAmount(amt) ?? 0);
    }, 0);
  }

  reset(): Promise<void> {
    return this.clear();
  }

  async clear(): Promise<void> {
    await this.keyValues.store(CORRECTIONS_KEY, undefined);
    this.takeCorrections([]);
  }

  override async initializeCompleted(): Promise<void> {
    // Not awaited, so that initialising does not wait for the catalogue here.
    void this.whenLoaded();
  }

  protected async loadLocalData(): Promise<void> {
    this.takeCorrections(await this.keyValues.loadList<CorrectionsOfTour>(CORRECTIONS_KEY));
  }

  private get tourId(): KEZObjectId | undefined {
    return this.clientStateService.theState.value?.tourId;
  }

  private get jobsAtStop(): readonly Servicejob[] {
    const { tourStopId } = this.clientStateService.theState.value ?? {};
    return this.servicejobsService.getServiceJobsForTourStopId(tourStopId);
  }

  /** Those of the current tour. */
  private get corrections(): readonly StockCorrection[] {
    return this.stockCorrections$.value.find(({ ref }) => ref === this.tourId?.kezId)?.corrections ?? [];
  }

  /** All or nothing. The stock is up to date when it ends, unless the caller has yet to commit. */
  private async book<R>(work: (transaction: DbTarget) => Promise<R>, within?: DbTarget): Promise<R> {
    // With a transaction of the caller, neither the wait nor the rebuild happens here. The changes
    // then reach the stock through the subscriptions.
    if (!within) await this.whenLoaded();
    const result = await this.persistence.transaction(work, within);
    if (!within) this.rebuild();
    return result;
  }

  /** Goods from the load of the tour that go to a job at the current stop. */
  private soldFrom(
    { label, material, tour, posValue }: OrderItem,
    job: Servicejob | undefined,
    isDrivingSale: boolean | undefined,
  ): OrderItem {
    return this.create({
      label,
      material: material && { id: material.id.kezId, label: material.label },
      tour: tour && { id: tour.id.kezId, label: tour.label },
      ...belongingTo(job),
      amtord: 0,
      posvalue: posValue,
      isalternativearticle: false,
      isdrivingsale: isDrivingSale,
    });
  }

  private returned(
    { comment, unit, matId, type }: ReturnedItem,
    tour: KEZObject,
    job: Servicejob | undefined,
  ): OrderItem {
    // An id of 0 counts as none, just like an absent or unreadable one.
    const kezId = toAmount(matId) || undefined;
    const material = this.materialsService.getMaterialById({ kezId, objRef: 'kez/Material' });
    const shown = material ?? this.materialsService.getUnknownMaterialPlaceholder();
    if (!shown) throw new Error('The catalogue has no article that stands for unknown ones');
    return this.create({
      label: kezId ? (material?.label ?? '') : (comment ?? ''),
      material: { id: kezId ?? shown.id.kezId, label: shown.label },
      tour: { id: tour.id.kezId, label: tour.label },
      ...belongingTo(job),
      amtord: 0,
      unit,
      isalternativearticle: false,
      type,
    });
  }

  private create(record: Databag): OrderItem {
    const labels = this.appParameterService.getFormatLabelForObject('kez/OrderItem');
    return OrderItem.fromDto(record, undefined, undefined, labels);
  }

  private takeCorrections(corrections: CorrectionsOfTour[]): void {
    this.stockCorrections$.next(corrections);
    this.rebuildSoon();
  }

  /** Once for all changes of a moment. */
  private rebuildSoon(): void {
    if (this.isRebuildDue) return;
    this.isRebuildDue = true;
    // Several sources may emit in a row, for example a new tour and its order items. The microtask
    // runs after them and sees the final state of all.
    queueMicrotask(() => {
      if (this.isRebuildDue) this.rebuild();
    });
  }

  private rebuild(): void {
    this.isRebuildDue = false;
    // Without the catalogue every article would be an unknown one.
    if (!this.hasCatalogue) return;
    // Without a current tour, the stock consists of the items that belong to no tour.
    const orderItems = this.tourId
      ? this.orderItemsService.getOrderItemsByTourId(this.tourId)
      : this.orderItemsService.orderItems$.value.filter(({ tour }) => !tour);
    this.stock$.next(stockOfTour(orderItems, this.corrections, this.materialsService));
  }
}

function deliver(item: OrderItem, amount: number): void {
  item.amtdlv = addAmounts(item.amtdlv, amount);
}

function unload(item: OrderItem, amount: number): void {
  // Read before the ordered amount changes, as the stored weight still belongs to the old amount.
  // With 250 kg for 10 pieces, unloading 5 leaves 5 × 25 = 125 kg.
  const weight = item.getWeightOfArticle();
  item.amtord = addAmounts(item.amtord, -amount);
  // It is that of the whole amount.
  item.setValueInDatabag('weightkilos', weight * item.amtord);
}

function placeOf(item: OrderItem): Pick<BookedReturn, 'newPosIdx' | 'assignedSjobId'> {
  return { newPosIdx: item.posidx, assignedSjobId: item.servicejob?.getKezId() };
}

function belongingTo(job: Servicejob | undefined): Databag {
  return job ? { servicejob: { id: job.getKezId(), label: job.label } } : {};
}

/** Adds up what is missing of the same article. */
function addCorrections(
  before: readonly StockCorrection[],
  added: readonly StockCorrection[],
): StockCorrection[] {
  // Keyed by text, so that 5 and '5' are one article: 2 of the one and 1 of the other give a
  // single entry of 3. The entries are new objects, and the lists passed in stay as they are.
  const corrections = new Map<string, StockCorrection>();
  for (const { matId, amt } of [...before, ...added]) {
    const sum = addAmounts(toAmount(corrections.get(toText(matId))?.amt), toAmount(amt));
    // The id is kept as a number where it can be read as one.
    corrections.set(toText(matId), { matId: toAmount(matId) ?? matId, amt: sum });
  }
  return [...corrections.values()];
}
