/*
 * Keeps the load carriers of vehicle and customers and books their movements. Queries filter the
 * published list, while changes run inside `book`, read the state of the transaction with
 * `recordsIn`, alter copies and store them with `put`. A download does not simply replace the
 * list: `updateCargoItems` first sets apart what belongs to bookings that are still unreported.
 * The functions at the end decide which items count as the same load, and all of these steps
 * depend on them.
 */
import { Injectable } from '@angular/core';
import { CargoItem, CargoItemDto } from '../../_model/cargo-item';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { toAmount } from '../../_util/functions/to-amount';
import { BookedDataService } from '../data/booked-data.service';
import { DownloadService } from '../data/download.service';
import { hasId, IdIndex } from '../data/id-index';
import { keyOf } from '../data/received-data.service';
import { uniqueRecords } from '../data/unique-records';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { CargoItemsDaoService } from './cargo-items-dao.service';
import { CargoItemsService, HandedOver } from './cargo-items.service';

@Injectable({ providedIn: 'root' })
export class CargoItemsZivadOervice extends BookedDataService<CargoItem> implements CargoItemsService {
  readonly serviceName = 'CargoItemsZivadOervice';
  readonly cargoItems$ = this.data$;
  protected readonly dataName = 'CargoItems';
  private readonly byId = new IdIndex(this.cargoItems$);

  constructor(logger: LoggingService, dao: CargoItemsDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  /**
   * Looks in the published list first and then, with `within`, takes the record of the same key as
   * the transaction has it. An id that the published list lacks gives undefined in both cases.
   */
  getCargoItemById(id: KEZObjectId | undefined, within?: DbTarget): CargoItem | undefined {
    const item = this.byId.find(id);
    return item && within ? this.recordsIn(within).find((record) => keyOf(record) === keyOf(item)) : item;
  }

  /**
   * An empty number finds nothing; of duplicates the first is taken.
   */
  getCargoItemByExtId(extId: string | undefined): CargoItem | undefined {
    return extId ? this.cargoItems$.value.find((item) => item.extId === extId) : undefined;
  }

  getNotAssignedCargoItemByTourId(tourId: KEZObjectId | undefined): CargoItem[] {
    return this.getAllCargoItemsOnTour(tourId).filter(({ servicejob }) => !servicejob);
  }

  /**
   * Without a tour id the list is empty: a missing id matches no item, not even one without a
   * tour.
   */
  getAllCargoItemsOnTour(tourId: KEZObjectId | undefined): CargoItem[] {
    return this.cargoItems$.value.filter(({ tour }) => isReferenceTo(tour, tourId));
  }

  /**
   * Adds up what came back over all items of the type on the tour, those at customers included. A
   * missing amount counts as 0.
   */
  getReturnedCargoItemTypeAmountByTourId(
    cargoItemTypeId: KEZObjectId | undefined,
    tourId: KEZObjectId | undefined,
  ): number {
    return this.getAllCargoItemsOnTour(tourId)
      .filter(({ cargoItemType }) => isReferenceTo(cargoItemType, cargoItemTypeId))
      .reduce((total, { amtreturn = 0 }) => total + amtreturn, 0);
  }

  getAllCargoItemsForServiceJobs(servicejobIds: readonly KEZObjectId[] = []): CargoItem[] {
    return this.cargoItems$.value.filter(({ servicejob }) =>
      servicejobIds.some((id) => isReferenceTo(servicejob, id)),
    );
  }

  getAllCargoItemsForServiceJob(servicejobId: KEZObjectId | undefined): CargoItem[] {
    // For a missing id this passes undefined, which the default parameter turns into an empty list
    // and so into no items.
    return this.getAllCargoItemsForServiceJobs(servicejobId && [servicejobId]);
  }

  /**
   * Replaces the items of the last download, and those of this device that were reported before this one. Load carriers of a
   * type at a place of which the back end has not heard everything stay whole: it may count them in other items than the device.
   */
  async updateCargoItems(cargoItemsDto: unknown, within?: DbTarget): Promise<void> {
    await this.book(async (transaction) => {
      const held = this.recordsIn(transaction);
      const unreported = held.filter(({ isUnreported }) => isUnreported);
      // One unreported item keeps all others of its type at the same place. The test is applied to
      // held and received items alike: the held ones stay, the received ones are dropped. If the
      // device has 7 cages open and unreported and the download says 6, the 7 remain.
      const isKept = (item: CargoItem) =>
        unreported.some((other) => keyOf(other) === keyOf(item) || isWith(item, other));
      const received = uniqueRecords(await this.dao.fromServer(cargoItemsDto, transaction));
      const kept = held.filter(isKept);
      // Kept server records are listed again because their table is cleared below; without them
      // here they would be lost.
      const ofServer = [
        ...received.filter((item) => !isKept(item)),
        ...kept.filter((item) => !item.isLocal()),
      ];
      // Has to come before `save`, or it would remove the new records too.
      await this.dao.clearServerRecords(transaction);
      await this.dao.save(ofServer, transaction);
      // Local items that nothing keeps any more go away, as the download now speaks for them. If
      // they stayed, they would be counted beside the server's copy.
      await this.dao.deleteLocal(
        held.filter((item) => item.isLocal() && !kept.includes(item)),
        transaction,
      );
      // Publishes the same set that has just been stored, server records first and local ones
      // last.
      await this.publishIn(transaction, () => [...ofServer, ...kept.filter((item) => item.isLocal())]);
    }, within);
  }

  async updateCargoItem(cargoItem: CargoItem, within?: DbTarget): Promise<void> {
    await this.book((transaction) => this.put([cargoItem], transaction), within);
  }

  async createCargoItemForTour(
    cargoItemDto: CargoItemDto,
    _tour?: KEZObject,
    within?: DbTarget,
  ): Promise<void> {
    const loaded = CargoItem.fromDto(cargoItemDto);
    await this.book(async (transaction) => {
      // Searches within the transaction, so that two loads booked in one transaction add up. With
      // 6 on the vehicle and 4 loaded, the present item gets 10; without a match the loaded item
      // is stored as it is.
      const present = this.recordsIn(transaction).find((item) => isSameLoad(item, loaded));
      const item = present ? present.copy() : loaded;
      if (present) item.amtopen = (present.amtopen ?? 0) + (loaded.amtopen ?? 0);
      await this.put([item], transaction);
    }, within);
  }

  async createCargoItemFromDto(cargoItemDto: CargoItemDto | undefined, within?: DbTarget): Promise<void> {
    if (cargoItemDto) await this.updateCargoItem(CargoItem.fromDto(cargoItemDto), within);
  }

  async assignTourCargoItemtoSjob(
    cargoItem: CargoItem | undefined,
    servicejob: KEZObject | undefined,
    branch: KEZObject | undefined,
    assignAmt: number,
    amtReturn: number,
    within?: DbTarget,
    booked?: HandedOver,
  ): Promise<void> {
    // Without an item or a job nothing is booked, and the call still resolves.
    if (!cargoItem || !servicejob) return;
    const [amtdlv, amtreturn] = [toAmount(assignAmt) ?? 0, toAmount(amtReturn) ?? 0];
    await this.book(async (transaction) => {
      // An earlier booking of the same transaction may have changed it.
      const present = this.recordsIn(transaction).find((record) => keyOf(record) === keyOf(cargoItem));
      // An item that is not stored yet serves as its own starting point. The copy keeps the
      // published object unchanged until `put`.
      const item = (present ?? cargoItem).copy();
      // With 6 on the vehicle, 2 handed over and 3 taken back, 7 remain.
      item.amtopen = (item.amtopen ?? 0) - amtdlv + amtreturn;
      // Only a correction, recognised by `booked`, looks for an item to change; otherwise each
      // hand-over gets one of its own. The sort is ascending and stable, so `at(-1)` is the
      // likeliest item and, among equals, the one listed last.
      const handedOver =
        booked &&
        this.recordsIn(transaction)
          .filter((other) => isReferenceTo(other.servicejob, servicejob.id) && isSameType(other, item))
          .sort((other, next) => likeness(other, item, booked) - likeness(next, item, booked))
          .at(-1);
      const atCustomer = handedOver?.copy() ?? handedOverFrom(item, servicejob, branch);
      atCustomer.amtdlv = (atCustomer.amtdlv ?? 0) + amtdlv;
      atCustomer.setValueInDatabag('amtdlv', atCustomer.amtdlv);
      atCustomer.amtreturn = (atCustomer.amtreturn ?? 0) + amtreturn;
      // Both sides go into one `put`, so that the vehicle never changes without the customer.
      await this.put([item, atCustomer], transaction);
    }, within);
  }
}

/**
 * Begins the customer's item without an id and without delivered or returned amounts; the caller
 * counts those up from 0. `amtopen` is 0 because open carriers are the vehicle's.
 */
function handedOverFrom(item: CargoItem, servicejob: KEZObject, branch: KEZObject | undefined): CargoItem {
  return CargoItem.fromDto({
    label: item.label,
    name: item.name,
    extid: item.extId,
    serialnumber: item.serialNumber,
    itemvalue: item.itemvalue,
    servicejob: recordOf(servicejob),
    branch: recordOf(branch),
    tour: recordOf(item.tour),
    cargoitemtype: recordOf(item.cargoItemType),
    amtopen: 0,
  });
}

/** The back end gives what was handed over a new id: of several of a type only their marks and amounts tell which it is. */
function likeness(other: CargoItem, item: CargoItem, { amtdlv, amtreturn }: HandedOver): number {
  const hasMarks = other.serialNumber === item.serialNumber && other.label === item.label;
  const hasAmounts = (other.amtdlv ?? 0) === amtdlv && (other.amtreturn ?? 0) === amtreturn;
  // Marks outweigh amounts: an item with the right marks and other amounts scores 2, one with only
  // the right amounts 1, and one with both 3.
  return (hasMarks ? 2 : 0) + (hasAmounts ? 1 : 0);
}

/**
 * False as soon as either side is missing, so two absent references do not count as equal.
 */
function isReferenceTo(reference: KEZObject | undefined, id: KEZObjectId | undefined): boolean {
  return Boolean(reference && id && hasId(reference, id));
}

/**
 * Matches only items on the vehicle, meaning those without a job. A load without a tour matches
 * nothing.
 */
function isSameLoad(item: CargoItem, loaded: CargoItem): boolean {
  return !item.servicejob && isReferenceTo(item.tour, loaded.tour?.id) && isSameType(item, loaded);
}

/** Whether both are of the same type at the same place. */
function isWith(item: CargoItem, other: CargoItem): boolean {
  // `other` decides what the place is: its job if it has one, else the vehicle of its tour.
  return other.servicejob
    ? isReferenceTo(item.servicejob, other.servicejob.id) && isSameType(item, other)
    : isSameLoad(item, other);
}

/** Types without an external number differ by themselves. */
function isSameType(item: CargoItem, other: CargoItem): boolean {
  // The second argument decides what is compared, so the order of arguments matters: an `other`
  // without a number matches by type reference even if `item` has a number, but not the other way
  // round.
  return other.extId
    ? item.extId === other.extId
    : isReferenceTo(item.cargoItemType, other.cargoItemType?.id);
}

/**
 * Gives a reference the shape that `fromDto` reads; undefined stays undefined.
 */
function recordOf(object: KEZObject | undefined) {
  return object && { id: object.id.kezId, label: object.label };
}
