import { toAmount } from '../_util/functions/to-amount';
import type { Databag, KEZObject } from './kez-object';
import { KEZRecord, objectId, RecordIdentity } from './kez-record';
import { applyLocalStatus, LocalStatus } from './local-status';
import { ReferenceDto, referenceWithId } from './reference';

/** What the device knows better than the next download: members of the data bag, in the order of their storage. */
export const CARGOITEM_LOCALSTATUS_ATTRIBUTES = ['amtdlv', 'amtreturn'] as const;

const IS_UNREPORTED = 'isunreported';

/** As the back end sends it, and as the forms build it. */
export type CargoItemDto = RecordIdentity & {
  extid?: string | null | undefined;
  name?: string | null | undefined;
  sortkey?: string | null | undefined;
  serialnumber?: string | null | undefined;
  amtdlv?: number | string | null | undefined;
  amtopen?: number | string | null | undefined;
  amtreturn?: number | string | null | undefined;
  itemvalue?: number | string | null | undefined;
  servicejob?: ReferenceDto | null | undefined;
  branch?: ReferenceDto | null | undefined;
  tour?: ReferenceDto | null | undefined;
  cargoitemtype?: ReferenceDto | null | undefined;
};

/** Load carriers of one type: on the vehicle or, with a job, at its customer. */
export class CargoItem extends KEZRecord {
  extId?: string | undefined;
  name?: string | undefined;
  sortKey?: string | undefined;
  serialNumber?: string | undefined;
  /** The delivered amount. */
  amtdlv?: number | undefined;
  private open?: number | undefined;
  private returned?: number | undefined;
  /** Of one carrier. */
  itemvalue?: number | undefined;
  servicejob?: KEZObject | undefined;
  /** Where they were handed over. */
  branch?: KEZObject | undefined;
  tour?: KEZObject | undefined;
  cargoItemType?: KEZObject | undefined;

  /** The device's values go into the data bag only: the typed amounts are those of the record. */
  static fromDto(dto: CargoItemDto, databag?: Databag, localStatus?: LocalStatus): CargoItem {
    const item = new CargoItem(objectId(dto, 'kez/CargoItem'), dto.label);
    item.extId = dto.extid ?? undefined;
    item.name = dto.name ?? undefined;
    item.sortKey = dto.sortkey ?? undefined;
    item.serialNumber = dto.serialnumber ?? undefined;
    item.amtdlv = toAmount(dto.amtdlv);
    item.open = toAmount(dto.amtopen);
    item.returned = toAmount(dto.amtreturn);
    item.itemvalue = toAmount(dto.itemvalue);
    item.servicejob = referenceWithId(dto.servicejob, 'kez/ServiceJob');
    item.branch = referenceWithId(dto.branch, 'kez/Branch');
    item.tour = referenceWithId(dto.tour, 'kez/Tour');
    item.cargoItemType = referenceWithId(dto.cargoitemtype, 'kez/CargoItemType');
    return applyLocalStatus(
      item.withDatabag(databag ?? dto),
      CARGOITEM_LOCALSTATUS_ATTRIBUTES,
      localStatus,
      (attribute, value) => item.setValueInDatabag(attribute, value),
    );
  }

  /** Booked on this device, and the back end may not have heard of it. */
  get isUnreported(): boolean {
    return this.databag?.[IS_UNREPORTED] === true;
  }

  set isUnreported(isUnreported: boolean) {
    this.setValueInDatabag(IS_UNREPORTED, isUnreported || undefined);
  }

  /** On the vehicle; with a job, what the customer still has to give back. */
  get amtopen(): number | undefined {
    return this.open;
  }

  set amtopen(amount: number | undefined) {
    this.open = amount;
    this.setValueInDatabag('amtopen', amount);
  }

  get amtreturn(): number | undefined {
    return this.returned;
  }

  set amtreturn(amount: number | undefined) {
    this.returned = amount;
    this.setValueInDatabag('amtreturn', amount);
  }

  /** Another name of `amtreturn`, which forms use. */
  get returnamt(): number | undefined {
    return this.amtreturn;
  }

  set returnamt(amount: number | undefined) {
    this.amtreturn = amount;
  }
}
