import { addAmounts } from '../_util/functions/to-amount';
import type { Branch } from './branch';
import type { BranchTyp } from './branch-typ';
import { KEZObject } from './kez-object';
import type { KEZObjectId } from './kez-object-id';
import type { Material } from './material';
import { OrderItem, OrderItemType } from './order-item';
import type { Servicejob } from './servicejob';

/** What leads from an order item to the kind of its customer. */
type Lookups = [
  servicejobs: { getServiceJobById(id: KEZObjectId | undefined): Servicejob | undefined },
  branches: { getBranchById(id: KEZObjectId | undefined): Branch | undefined },
  branchTypes: { getBranchTypeById(id: KEZObjectId | undefined): BranchTyp | undefined },
];

/** The goods on the way, by the places where they are. */
export class Stock {
  /** The place that the device works out: the current tour's vehicle. */
  static readonly localAppStockId: KEZObjectId = { objRef: 'app/StockPlace' };

  constructor(readonly stockPlaces: readonly StockPlace[]) {}

  getAppStockPlace(): StockPlace | undefined {
    return this.stockPlaces.find(({ id }) => id.objRef === Stock.localAppStockId.objRef);
  }

  getStockPlaceForId(id: KEZObjectId): StockPlace | undefined {
    return this.stockPlaces.find((place) => KEZObject.equals(place.id, id));
  }
}

export class StockPlace {
  constructor(
    readonly id: KEZObjectId,
    readonly name: string,
    readonly stockItems: readonly StockItem[],
  ) {}

  getStockItemForMaterialId(id: KEZObjectId | undefined): StockItem | undefined {
    return (
      id &&
      this.stockItems.find(
        ({ material }) => material?.id.kezId === id.kezId && material?.id.secondaryId === id.secondaryId,
      )
    );
  }

  /** The goods of privileged customers' jobs, without corrections. */
  getVIPStockItems(...lookups: Lookups): StockItem[] {
    return this.select((item) => isForVIP(item, ...lookups));
  }

  /** All other goods, without corrections. */
  getNonVIPStockItems(...lookups: Lookups): StockItem[] {
    return this.select((item) => !isForVIP(item, ...lookups));
  }

  private select(isSelected: (item: OrderItem) => boolean): StockItem[] {
    return this.stockItems
      .map(({ label, material, orderItems }) => ({
        label,
        material,
        orderItems: orderItems.filter(isSelected),
      }))
      .filter(({ orderItems }) => orderItems.length)
      .map((values) => new StockItem(values));
  }
}

/** One article with all order items of it. */
export class StockItem {
  readonly label: string;
  readonly material: Material | undefined;
  readonly orderItems: readonly OrderItem[];
  /** What a check of the vehicle found missing. */
  readonly correction: number | undefined;

  constructor(values: {
    label: string;
    material: Material | undefined;
    orderItems: readonly OrderItem[];
    correction?: number | undefined;
  }) {
    this.label = values.label;
    this.material = values.material;
    this.orderItems = values.orderItems;
    this.correction = values.correction;
  }

  /** What can be sold: the goods in the vehicle that are not reserved for a job. */
  getAmtFree(excludeAlternativeArticle = false): number {
    const items = this.goods.filter((item) => !(excludeAlternativeArticle && item.isAlternativeArticle));
    return this.present(items, (item) => item.getAmtFree);
  }

  /** What was loaded. */
  getAmtInitial(excludeAlternativeArticle = false, excludeDrivingSales = false): number {
    const items = this.goods.filter(
      (item) =>
        !(excludeAlternativeArticle && item.isAlternativeArticle) &&
        !(excludeDrivingSales && item.isDrivingSale),
    );
    return addAmounts(...items.map(({ amtord }) => amtord));
  }

  /** What is in the vehicle, reserved or not. */
  get amtRemaining(): number {
    return this.present(this.orderItems, (item) => item.amtRemaining);
  }

  get amtRemainingWithoutReturnOrderItems(): number {
    return this.present(this.goods, (item) => item.amtRemaining);
  }

  private get goods(): OrderItem[] {
    return this.orderItems.filter(({ type }) => type !== `${OrderItemType.RETURN}`);
  }

  private present(items: readonly OrderItem[], amountOf: (item: OrderItem) => number): number {
    return addAmounts(...items.map(amountOf), -(this.correction ?? 0));
  }
}

function isForVIP({ servicejob }: OrderItem, ...[servicejobs, branches, branchTypes]: Lookups): boolean {
  const job = servicejobs.getServiceJobById(servicejob?.id);
  const branch = branches.getBranchById(job?.leadingBranch?.id);
  return branchTypes.getBranchTypeById(branch?.branchType?.id)?.isVip ?? false;
}
