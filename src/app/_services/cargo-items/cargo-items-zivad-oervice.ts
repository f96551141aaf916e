import { Injectable } from '@angular/core';
import { CargoItem, CargoItemDto } from '../../_model/cargo-item';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { toAmount } from '../../_util/functions/to-amount';
import { BookedDataService } from '../data/booked-data.service';
import { hasId, IdIndex } from '../data/id-index';
import { keyOf } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { CargoItemsDaoService } from './cargo-items-dao.service';
import { CargoItemsService } from './cargo-items.service';

@Injectable({ providedIn: 'root' })
export class CargoItemsZivadOervice extends BookedDataService<CargoItem> implements CargoItemsService {
  readonly serviceName = 'CargoItemsZivadOervice';
  readonly cargoItems$ = this.data$;
  protected readonly dataName = 'CargoItems';
  private readonly byId = new IdIndex(this.cargoItems$);

  constructor(logger: LoggingService, dao: CargoItemsDaoService) {
    super(logger, dao);
  }

  getCargoItemById(id: KEZObjectId | undefined): CargoItem | undefined {
    return this.byId.find(id);
  }

  getCargoItemByExtId(extId: string | undefined): CargoItem | undefined {
    return extId ? this.cargoItems$.value.find((item) => item.extId === extId) : undefined;
  }

  getNotAssignedCargoItemByTourId(tourId: KEZObjectId | undefined): CargoItem[] {
    return this.getAllCargoItemsOnTour(tourId).filter(({ servicejob }) => !servicejob);
  }

  getAllCargoItemsOnTour(tourId: KEZObjectId | undefined): CargoItem[] {
    return this.cargoItems$.value.filter(({ tour }) => isReferenceTo(tour, tourId));
  }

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
    return this.getAllCargoItemsForServiceJobs(servicejobId && [servicejobId]);
  }

  async updateCargoItems(cargoItemsDto: unknown, within?: DbTarget): Promise<void> {
    await this.receive(cargoItemsDto, within);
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
  ): Promise<void> {
    if (!cargoItem || !servicejob) return;
    const [amtdlv, amtreturn] = [toAmount(assignAmt) ?? 0, toAmount(amtReturn) ?? 0];
    await this.book(async (transaction) => {
      // An earlier booking of the same transaction may have changed it.
      const present = this.recordsIn(transaction).find((record) => keyOf(record) === keyOf(cargoItem));
      const item = (present ?? cargoItem).copy();
      item.amtopen = (item.amtopen ?? 0) - amtdlv + amtreturn;
      const atCustomer = CargoItem.fromDto({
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
        amtdlv,
        amtreturn,
      });
      await this.put([item, atCustomer], transaction);
    }, within);
  }
}

function isReferenceTo(reference: KEZObject | undefined, id: KEZObjectId | undefined): boolean {
  return Boolean(reference && id && hasId(reference, id));
}

/** Types without an external number differ by themselves. */
function isSameLoad(item: CargoItem, loaded: CargoItem): boolean {
  return (
    !item.servicejob &&
    isReferenceTo(item.tour, loaded.tour?.id) &&
    (loaded.extId ? item.extId === loaded.extId : isReferenceTo(item.cargoItemType, loaded.cargoItemType?.id))
  );
}

function recordOf(object: KEZObject | undefined) {
  return object && { id: object.id.kezId, label: object.label };
}
