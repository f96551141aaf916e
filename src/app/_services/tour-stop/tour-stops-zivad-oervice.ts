/*
 * Holds the current tour stops and lets dependent data follow a download. `updateTourStops` takes
 * in the new list, then adapts the form data within the same transaction, and leaves the badges
 * until that is committed. Lookups by id go through an index over the list, those by tour filter
 * its current value.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TourStop } from '../../_model/tour-stop';
import { BadgesService } from '../badges/badges.service';
import { hasId, IdIndex } from '../data/id-index';
import { ReceivedDataService } from '../data/received-data.service';
import { DynFormDataDaoService } from '../dyn-forms/dyn-form-data-dao.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { TourStopsDaoService } from './tour-stops-dao.service';
import { TourStopsService } from './tour-stops.service';

@Injectable({ providedIn: 'root' })
export class TourStopsZivadOervice extends ReceivedDataService<TourStop> implements TourStopsService {
  readonly serviceName = 'TourStopsZivadOervice';
  readonly tourStops$ = this.data$;
  protected readonly dataName = 'TourStops';
  private readonly byId = new IdIndex(this.tourStops$);

  constructor(
    logger: LoggingService,
    dao: TourStopsDaoService,
    private readonly badgesService: BadgesService,
    private readonly formData: DynFormDataDaoService,
  ) {
    super(logger, dao);
  }

  getTourStopById(id: KEZObjectId | undefined): TourStop | undefined {
    return this.byId.find(id);
  }

  getTourStopsByTourId(id: KEZObjectId | undefined): TourStop[] {
    // Without an id the result is empty, and stops that have no tour are left out.
    return id ? this.tourStops$.value.filter(({ tour }) => tour && hasId(tour, id)) : [];
  }

  async updateTourStops(tourStopsDto: unknown, within?: DbTarget): Promise<void> {
    // Read before `receive` takes in the new list, because the followers need both the old and the
    // new one.
    const before = this.tourStops$.value;
    const after = await this.receive(tourStopsDto, within);
    // Awaited with the same `within`: a failure here rejects the whole call, and the badges are
    // then not touched.
    await this.formData.followTourStops(before, after, within);
    // Nobody waits for the badges. A failure to store them is logged and does not reach the
    // caller.
    const follow = () =>
      void this.badgesService
        .followTourStops(before, after)
        .catch((error: unknown) =>
          this.logger.error(this.serviceName, '- could not store the badges', error),
        );
    // The badges follow after the commit, so that a transaction that is rolled back leaves them as
    // they were.
    if (within) within.afterCommit(follow);
    else follow();
  }

  /**
   * Runs the local load again, with its cleanup of badges, where the service for tours clears its
   * list.
   */
  override async reset(): Promise<void> {
    await this.loadLocalData();
  }

  protected override async loadLocalData(): Promise<void> {
    await super.loadLocalData();
    // Must come after the load, as it judges the badges by the list that is then current.
    await this.badgesService.clearBadgesFromNotAvailableTourStops(this.tourStops$.value);
  }
}
