/*
 * Holds a tour as the app works with it: the server's record, overlaid with what the device has
 * recorded since. `fromDto` is the way in, as the constructor is private; it copies the record's
 * fields, attaches the databag and then applies the local status. Afterwards the object answers
 * questions about its state, its car and its remaining work. It keeps no lists of stops, jobs or
 * items but asks the services passed to the method.
 */
import { format } from 'date-fns';
import { objectResolver } from '../_util/functions/label-format';
import { Car } from './car';
import { isTrue, member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import type { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { applyLocalStatus, LocalStatus } from './local-status';
import { reference, referenceWithId } from './reference';
import type { Servicejob } from './servicejob';
import type { TourStop } from './tour-stop';

/**
 * The numbers come unmapped from the record and go back into the databag, so they have to stay the
 * server's.
 */
export enum TourStatus {
  STATUS_CREATED = 10,
  STATUS_ASSIGNED = 15,
  STATUS_ACCEPTED = 20,
  STATUS_REJECTED = 21,
  STATUS_IN_PROGRESS = 30,
  STATUS_SUSPENDED = 31,
  STATUS_WAITING = 32,
  STATUS_FINISHED = 40,
}

/** Whether the app records the way of a tour. */
export enum TourGPSStatus {
  STATUS_NOT_STARTED = 0,
  STATUS_STARTED = 10,
  STATUS_FINISHED = 20,
}

/** What the device knows better than the next download: properties of `Tour`, in the order of their storage. */
export const TOUR_LOCALSTATUS_ATTRIBUTES = ['status', 'takenover', 'gpsStatus', 'cardPaymentDone'] as const;

/**
 * The constructor reads these two in mixed case, while `extId`, for instance, arrives as `extid`.
 */
type TourDto = ServerRecordOf<Tour> & {
  startTstamp?: number;
  endTstamp?: number;
};

/**
 * The part of a job service that is used here; a plain object with this one method will do, as in
 * the tests.
 */
interface JobsOfTour {
  getServiceJobsForTourId(tourId: KEZObjectId): Servicejob[];
}

interface Weighed {
  getCurrentWeight(): number;
}

/** Stops that one driver visits with one vehicle. */
export class Tour extends withDatabagProperties({
  /** The user took the tour over on this device. */
  takenover: member('takenover', isTrue),
  gpsStatus: member('gpsStatus', (stored) => (stored ?? TourGPSStatus.STATUS_NOT_STARTED) as TourGPSStatus),
  /** The end of the tour then asks the payment terminal for its balance. */
  cardPaymentDone: member('cardPaymentDone', isTrue),
  trailer: readOnly(referenceMember('trailer', 'kez/Car', referenceWithId)),
}) {
  description?: string;
  /**
   * Once the tour is built, change it through `status`, otherwise the databag keeps the old value.
   */
  private currentStatus?: TourStatus;
  extId?: string;
  tournumber?: string;
  templatetournumber?: string;
  shortname?: string;
  type?: number;
  startTstamp?: number;
  endTstamp?: number;
  plannedstarttstamp?: number;
  plannedendtstamp?: number;
  tourdate?: number;
  /** As the server counts them. */
  stops?: number;
  employee?: KEZObject;
  car?: KEZObject;

  private constructor(dto: TourDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/Tour'), dto.label, labelFormatSettings ?? LABEL_ONLY);
    this.description = dto.description;
    // Set directly, as no databag is attached yet for the setter to write to.
    this.currentStatus = dto.status;
    this.extId = dto.extid;
    this.tournumber = dto.tournumber;
    this.templatetournumber = dto.templatetournumber;
    this.shortname = dto.shortname;
    this.type = dto.type;
    this.startTstamp = dto.startTstamp;
    this.endTstamp = dto.endTstamp;
    this.plannedstarttstamp = dto.plannedstarttstamp;
    this.plannedendtstamp = dto.plannedendtstamp;
    this.tourdate = dto.tourdate;
    this.stops = dto.stops;
    this.employee = reference(dto.employee, 'kez/Employee');
    this.car = reference(dto.car, 'kez/Car');
  }

  static fromDto(
    dto: TourDto,
    localStatus?: LocalStatus,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Tour {
    // The databag comes first because applying a local status runs the `status` setter, which
    // writes into it. The device's values come last so that they win over the record's.
    const tour = new Tour(dto, labelFormatSettings).withDatabag(databag ?? dto);
    return applyLocalStatus(tour, TOUR_LOCALSTATUS_ATTRIBUTES, localStatus);
  }

  get status(): TourStatus | undefined {
    return this.currentStatus;
  }

  set status(status: TourStatus | undefined) {
    this.currentStatus = status;
    this.setValueInDatabag('status', status);
  }

  /** "05.03.2024" */
  get plannedStartdate(): string {
    // A missing or zero start gives '' instead of a day in 1970.
    return this.plannedstarttstamp ? format(this.plannedstarttstamp, 'dd.MM.yyyy') : '';
  }

  get takenOverStatusTranslationKey(): string {
    return `OBJECT.TOUR.TAKE-OVER-STATUS.${this.takenover ? 'TAKEN-OVER' : 'NOT-TAKEN-OVER'}`;
  }

  get takenOverStatusColor(): string {
    return this.takenover ? 'success' : 'danger';
  }

  get isNormalTour(): boolean {
    return this.type === 200;
  }

  get isQuickTour(): boolean {
    return this.type === 300;
  }

  /** The vehicle then reports its own way. */
  get hasActiveManagedDevice(): boolean {
    // A reference without an id is not looked up. A car that has not been loaded is no `Car` and
    // gives false.
    const car = this.car?.id.kezId ? objectResolver.getObject(this.car.id) : undefined;
    return car instanceof Car && car.hasActiveManagedDevice;
  }

  /** Stops with work left. One without jobs has none. */
  getOpenTourStopsCount(
    tourStops: { getTourStopsByTourId(tourId: KEZObjectId): TourStop[] },
    servicejobs: JobsOfTour,
  ): number {
    // Several open jobs at one stop count once. A job without a stop adds undefined to the set,
    // which is why the filter below rejects stops without an id before it looks them up.
    const openStops = new Set(this.openJobs(servicejobs).map(({ tourStop }) => tourStop?.id.kezId));
    return tourStops
      .getTourStopsByTourId(this.id)
      .filter(({ id }) => id.kezId !== undefined && openStops.has(id.kezId)).length;
  }

  /** In kilograms, not rounded. */
  getCurrentTourFreightWeight<OrderItem extends Weighed>(
    orderItems: { getOrderItemsByTourId(tourId: KEZObjectId): OrderItem[] },
    cargoItems: {
      getNotAssignedCargoItemByTourId(tourId: KEZObjectId): { cargoItemType?: KEZObject | undefined }[];
    },
    cargoItemTypes: {
      getCargoItemTypeById(id: KEZObjectId | undefined): { selfWeightKilos?: number | undefined } | undefined;
    },
    stock: { getCorrectionWeight(orderItems: OrderItem[]): number },
  ): number {
    const items = orderItems.getOrderItemsByTourId(this.id);
    const weightOfItems = sum(items.map((item) => item.getCurrentWeight()));
    const weightOfCargo = sum(
      cargoItems
        .getNotAssignedCargoItemByTourId(this.id)
        .map(({ cargoItemType }) => cargoItemTypes.getCargoItemTypeById(cargoItemType?.id)?.selfWeightKilos),
    );
    // The correction is worked out from the same items whose weight was added. Items of 10 and
    // 5.5, cargo of 20 and a correction of 2 give 33.5.
    return weightOfItems + weightOfCargo - stock.getCorrectionWeight(items);
  }

  /** In kilograms. */
  getOpenJobsWeight(servicejobs: JobsOfTour): number {
    return sum(this.openJobs(servicejobs).map((job) => job.getValueFromDatabag('weightkilos')));
  }

  private openJobs(servicejobs: JobsOfTour): Servicejob[] {
    return servicejobs.getServiceJobsForTourId(this.id).filter(({ isJobFinished }) => !isJobFinished);
  }
}

/** What is no number counts as 0. */
function sum(values: unknown[]): number {
  // `Number` turns '2.5' into 2.5 and undefined into NaN, which `|| 0` replaces; otherwise one
  // missing weight would make the whole total NaN.
  return values.reduce<number>((total, value) => total + (Number(value) || 0), 0);
}
