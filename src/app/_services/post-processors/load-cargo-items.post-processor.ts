/*
 * Turns the loaded amounts of a form's rows into load carriers on the tour. The base class pairs
 * the rows with those booked earlier and calls book, which creates one entry for an amount that
 * differs, with the difference as its open amount. Without a tour nothing is booked, and the
 * request gets no extra values either way.
 */
import { Injectable } from '@angular/core';
import type { CargoItemDto } from '../../_model/cargo-item';
import { toAmount } from '../../_util/functions/to-amount';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { ClientStateService } from '../client-state/client-state.service';
import { TourService } from '../tour/tour.service';
import type { Submission } from './post-processor';
import { difference, RowChange, RowsPostProcessor } from './rows-post-processor';
import { tourOf } from './tour-of';

/** Load carriers that came onto the vehicle. */
@Injectable({ providedIn: 'root' })
export class LoadCargoItemsPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_loadcargoitems';
  protected readonly keys = ['id'];

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly cargoItems: CargoItemsService,
  ) {
    super();
  }

  protected async book(changes: readonly RowChange[], submission: Submission): Promise<undefined> {
    const tourId = tourOf(submission, this.clientState);
    if (!tourId) return;
    const tour = this.tours.getTourById(tourId);
    for (const change of changes) {
      const amtopen = difference(change, 'amtloaded') ?? 0;
      // With 5 loaded before and 3 now, the difference is -2 and is booked as a further entry. A
      // negative amount without a former row has nothing to take back, so it is skipped.
      if (amtopen === 0 || (amtopen < 0 && !change.former)) continue;
      const { extid, itemvalue, label, id } = (change.row ?? change.former) as CargoItemDto;
      await this.cargoItems.createCargoItemForTour(
        {
          ...{ extid, itemvalue, label, name: label, amtdlv: 0, amtopen, amtreturn: 0 },
          tour: { id: tourId.kezId, label: tour?.label ?? '' },
          cargoitemtype: { id: toAmount(id), label },
        },
        tour,
        submission.within,
      );
    }
  }
}
