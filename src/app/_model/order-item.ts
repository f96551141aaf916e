import { toAmount } from '../_util/functions/to-amount';
import { isValueSet, toText } from '../_util/functions/values';
import { isTruthy, member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';
import type { LabelFormatSettings } from './label-format-settings';
import { applyLocalStatus, LocalStatus } from './local-status';
import { referenceWithId } from './reference';

export enum OrderItemType {
  /** Goods for the job, or the load of the tour. */
  DEFAULT = 'OITDF',
  /** Goods taken back from the job. */
  RETURN = 'OITRT',
  /** Deposit goods. */
  DEPOSIT = 'OITDP',
}

/** What the device knows better than the next download: members of the data bag, in the order of their storage. */
export const ORDERITEM_LOCALSTATUS_ATTRIBUTES = [
  'amtdlv',
  'amtbillingdlv',
  'isalternativearticle',
  'isdrivingsale',
  'localStorageInfo',
] as const;

const DEFAULT_LABELS: LabelFormatSettings = {
  primary: { value: '{0}', databagKeys: ['label'] },
  sorting: { attribute: 'sortkey' },
};

/** One article with its amounts: goods of a job or, without one, of the load of a tour. */
export class OrderItem extends withDatabagProperties({
  material: referenceMember('material', 'kez/Material'),
  servicejob: referenceMember('servicejob', 'kez/ServiceJob', referenceWithId),
  tour: referenceMember('tour', 'kez/Tour'),
  /** Identifies the item within its tour. */
  posidx: member<string>('posidx'),
  /** The ordered amount. */
  amtord: member('amtord', toAmount),
  /** The delivered amount; of goods to take back, what was taken back. */
  amtdlv: member('amtdlv', toAmount),
  /** A note about a changed order. */
  orderChangeText: member<string>('orderchangetext'),
  /** The price. */
  posValue: member('posvalue', toAmount),
  /** Offered on the tour in place of an ordered article. */
  isAlternativeArticle: member('isalternativearticle', isTruthy),
  /** Sold from the vehicle. */
  isDrivingSale: member('isdrivingsale', isTruthy),
  type: member('type', (stored) => toText(stored) || OrderItemType.DEFAULT),
  unit: member<string>('unit'),
  /** Booked on this device, and the back end may not have heard of it. */
  isUnreported: member('isunreported', isTruthy),
  /** The weight of the whole ordered amount. */
  weightkilos: readOnly(member('weightkilos', toAmount)),
}) {
  private storageInfo?: string | undefined;

  static fromDto(
    dto: ServerRecordOf<OrderItem> & { localStorageInfo?: string | null | undefined },
    localStatus?: LocalStatus,
    databag?: Databag,
    labels: LabelFormatSettings = DEFAULT_LABELS,
  ): OrderItem {
    const settings = labels.sorting ? labels : { ...labels, sorting: { attribute: 'posidx' } };
    const item = new OrderItem(objectId(dto, 'kez/OrderItem'), dto.label, settings);
    item.storageInfo = dto.localStorageInfo ?? undefined;
    return applyLocalStatus(
      item.withDatabag(databag ?? dto),
      ORDERITEM_LOCALSTATUS_ATTRIBUTES,
      localStatus,
      (attribute, value) => item.setValueInDatabag(attribute, value),
    );
  }

  /** Where the goods lie in the vehicle. */
  get localStorageInfo(): string | undefined {
    return this.storageInfo ?? (toText(this.databag?.['localStorageInfo']) || undefined);
  }

  set localStorageInfo(info: string | undefined) {
    this.storageInfo = info;
    this.setValueInDatabag('localStorageInfo', info);
  }

  /** "7.50" */
  get posValueFormated(): string | undefined {
    return this.posValue?.toFixed(2);
  }

  /** Sorts numbers by their value among texts. */
  get sortkey(): string | undefined {
    const text = toText(this.posidx);
    return isValueSet(text) && !Number.isNaN(Number(text)) ? text.padStart(30, '0') : this.posidx;
  }

  /** What is left for sale: ordered goods of a job are reserved until they are delivered. */
  get getAmtFree(): number {
    return this.servicejob && this.amtdlv === undefined ? 0 : this.amtUndelivered;
  }

  /** What is in the vehicle. */
  get amtRemaining(): number {
    return this.type === `${OrderItemType.RETURN}` ? (this.amtdlv ?? 0) : this.amtUndelivered;
  }

  /** In kilograms, of one unit. */
  getWeightOfArticle(): number {
    return (this.weightkilos ?? 0) / (this.amtord || 1);
  }

  /** In kilograms, of what is not delivered yet. */
  getCurrentWeight(): number {
    const weight = this.getWeightOfArticle() * ((this.amtord || 1) - (this.amtdlv ?? 0));
    return Math.round(weight * 100) / 100;
  }

  /** Takes the device's values of an item that was made on it, also where it has none. */
  takeLocalStatusOf(other: OrderItem): void {
    for (const attribute of ORDERITEM_LOCALSTATUS_ATTRIBUTES)
      this.setValueInDatabag(attribute, other.getValueFromDatabag(attribute));
    this.localStorageInfo = other.localStorageInfo;
  }

  /** The back end has not heard yet what the device made of the amounts. A delivered one may have become 0. */
  keepAmounts(held: OrderItem): void {
    for (const name of ['amtord', 'amtdlv', 'weightkilos', 'isunreported'])
      this.setValueInDatabag(name, held.getValueFromDatabag(name));
  }

  private get amtUndelivered(): number {
    return Math.max((this.amtord ?? 0) - (this.amtdlv ?? 0), 0);
  }
}
