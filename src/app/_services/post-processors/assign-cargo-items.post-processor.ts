/*
 * Books load carriers handed to a customer or taken back, as differences to what the same form
 * booked before. For each changed row `book` settles the job, works out both differences, finds
 * the load carrier and passes everything to the cargo items service. The job is written into the
 * returned row as `assignedsjobid`, and on a later change `jobOf` reads it from there.
 */
import { Injectable } from '@angular/core';
import { CargoItem } from '../../_model/cargo-item';
import type { Servicejob } from '../../_model/servicejob';
import type { Tour } from '../../_model/tour';
import { findNumbered } from '../../_util/functions/find-numbered';
import { toAmount } from '../../_util/functions/to-amount';
import { isValueSet, toText } from '../../_util/functions/values';
import { NOXUtils } from '../../_util/nox-utils';
import { BranchesService } from '../branches/branches.service';
import { CargoItemTypesService } from '../cargo-item-types/cargo-item-types.service';
import { CargoItemsService, HandedOver } from '../cargo-items/cargo-items.service';
import { ClientStateService } from '../client-state/client-state.service';
import { LoggingService } from '../logging/logging.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { TourService } from '../tour/tour.service';
import type { Submission } from './post-processor';
import { difference, Row, RowChange, RowsPostProcessor } from './rows-post-processor';
import { tourOf } from './tour-of';

/** Load carriers that were handed over at the stop, and those that came back. */
@Injectable({ providedIn: 'root' })
export class AssignCargoItemsPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_assigncargoitems';
  /**
   * A carrier that the form added by type has only `extid`; the listed ones have an `id` too.
   */
  protected readonly keys = ['id', 'extid'];

  constructor(
    private readonly logger: LoggingService,
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly tourStops: TourStopsService,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
    private readonly cargoItems: CargoItemsService,
    private readonly cargoItemTypes: CargoItemTypesService,
  ) {
    super();
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<readonly Row[]> {
    const { tourStopId } = this.clientState.theState.value ?? {};
    const tourId = tourOf(submission, this.clientState);
    // Without a tour the stop is not used either, so only rows that remember their job can still
    // be booked.
    const atStop = this.jobAtStop(tourId && tourStopId, submission);
    const tour = this.tours.getTourById(tourId);
    // A stop may name several branches; the first one is taken for all rows.
    const [branchId] = this.tourStops.getTourStopById(tourStopId)?.branchIds ?? [];
    const branch = this.branches.getBranchById(branchId);
    const booked: Row[] = [];
    for (const change of changes) {
      const { row, former } = change;
      // The remembered job comes first. A form submitted at stop 91 for job 910 and changed while
      // the user is at stop 92 must still correct job 910.
      const job = this.jobOf(former) ?? atStop;
      // A row without a job is kept as it is, so the form does not lose it, but it is not booked.
      if (row) booked.push(job ? { ...row, assignedsjobid: job.getKezId() } : row);
      if (!job) continue;
      const assigned = difference(change, 'amtassign') ?? 0;
      const returned = difference(change, 'amtreturn') ?? 0;
      const before = handedOver(former);
      // A row booked before is skipped only if nothing changed: from 5 to 3 the difference is -2
      // and has to be booked. A row not booked before needs at least one positive amount.
      if (before ? !assigned && !returned : assigned <= 0 && returned <= 0) continue;
      // A dropped row has only its former version left, which still says which carrier to correct.
      const item = this.itemOf(row ?? former ?? {}, tour);
      const { within } = submission;
      // Awaited one at a time, so the search for the next row's carrier starts after this booking
      // is done.
      if (item)
        await this.cargoItems.assignTourCargoItemtoSjob(
          item,
          job,
          branch,
          assigned,
          returned,
          within,
          before,
        );
      else this.logger.warn('AssignCargoItemsPostProcessor', '- the device lacks the load carrier of', row);
    }
    return booked;
  }

  /** To which the carriers went when the form was first submitted. */
  private jobOf(former: Row | undefined): Servicejob | undefined {
    const kezId = toAmount(former?.['assignedsjobid']);
    return kezId ? this.servicejobs.getServiceJobById({ kezId, objRef: 'kez/ServiceJob' }) : undefined;
  }

  /**
   * The jobs handed over with the submission take precedence over those stored for the stop, but
   * without a stop they are not looked at.
   */
  private jobAtStop(stopId: Servicejob['id'] | undefined, { jobs }: Submission): Servicejob | undefined {
    return (
      stopId &&
      NOXUtils.getAnyNonReturnTransportTypeSjob(jobs ?? this.servicejobs.getServiceJobsForTourStopId(stopId))
    );
  }

  /** One that the device made has another id once the back end knows it: it is found by its type. */
  private itemOf(row: Row, tour: Tour | undefined): CargoItem | undefined {
    // Three attempts, in this order: the item with the id, an unassigned item of the type on the
    // tour, a new item of the type. Without an `extid` only the first is possible, and a miss ends
    // in the warning in `book`.
    const id = toAmount(row['id']);
    const listed = isValueSet(id)
      ? findNumbered(id, 'kez/CargoItem', (each) => this.cargoItems.getCargoItemById(each))
      : undefined;
    const extid = toText(row['extid']);
    return listed ?? (extid ? (this.loadedItem(extid, tour) ?? this.newItem(extid, tour)) : undefined);
  }

  private loadedItem(extid: string, tour: Tour | undefined): CargoItem | undefined {
    return this.cargoItems.getNotAssignedCargoItemByTourId(tour?.id).find(({ extId }) => extId === extid);
  }

  /** Of a type that the vehicle did not carry. */
  private newItem(extid: string, tour: Tour | undefined): CargoItem | undefined {
    const type = this.cargoItemTypes.getCargoItemTypeByExtId(extid);
    // An unknown type or a missing tour gives no item, since the new one needs both.
    if (!type || !tour) return undefined;
    const { label, itemValue: itemvalue } = type;
    // The open amount starts at 0, as the vehicle had none of this type before the booking.
    return CargoItem.fromDto({
      ...{ extid, itemvalue, label, name: label, amtopen: 0 },
      tour: { id: tour.id.kezId, label: tour.label },
      cargoitemtype: { id: type.id.kezId, label },
    });
  }
}

/** Nothing when the row had no amounts: it was not booked. */
function handedOver(row: Row | undefined): HandedOver | undefined {
  // The form's `amtassign` is called `amtdlv` from here on. A row with 4 assigned and no return
  // gives 4 and 0; a row with neither gives undefined, which `book` treats as a first booking.
  const [amtdlv = 0, amtreturn = 0] = [toAmount(row?.['amtassign']), toAmount(row?.['amtreturn'])];
  return amtdlv || amtreturn ? { amtdlv, amtreturn } : undefined;
}
