import { Injectable } from '@angular/core';
import type { CargoItemDto } from '../../_model/cargo-item';
import { toAmount } from '../../_util/functions/to-amount';
import { CargoItemsService } from '../cargo-items/cargo-items.service';
import { ClientStateService } from '../client-state/client-state.service';
import { TourService } from '../tour/tour.service';
import type { Submission } from './post-processor';
import { Row, RowsPostProcessor } from './rows-post-processor';

/** Load carriers that came onto the vehicle. */
@Injectable({ providedIn: 'root' })
export class LoadCargoItemsPostProcessor extends RowsPostProcessor {
  readonly name = 'formpi_loadcargoitems';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tours: TourService,
    private readonly cargoItems: CargoItemsService,
  ) {
    super();
  }

  protected async book(rows: readonly Row[], { within }: Submission): Promise<undefined> {
    const tourId = this.clientState.theState.value?.tourId;
    if (!tourId) return;
    const tour = this.tours.getTourById(tourId);
    for (const row of rows) {
      const amtopen = toAmount(row['amtloaded']) ?? 0;
      if (amtopen <= 0) continue;
      const { extid, itemvalue, label, id } = row as CargoItemDto;
      await this.cargoItems.createCargoItemForTour(
        {
          ...{ extid, itemvalue, label, name: label, amtdlv: 0, amtopen, amtreturn: 0 },
          tour: { id: tourId.kezId, label: tour?.label ?? '' },
          cargoitemtype: { id: toAmount(id), label },
        },
        tour,
        within,
      );
    }
  }
}
