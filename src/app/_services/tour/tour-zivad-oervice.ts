/*
 * Holds the current tours, finds them by id through an index, and takes in downloads and changes
 * made on the device. Storing is left to the base class, which gets the transaction handed through
 * when the caller has one.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Tour } from '../../_model/tour';
import { IdIndex } from '../data/id-index';
import { ReceivedDataService } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { TourDaoService } from './tour-dao.service';
import { TourChanges, TourService } from './tour.service';

@Injectable({ providedIn: 'root' })
export class TourZivadOervice extends ReceivedDataService<Tour> implements TourService {
  readonly serviceName = 'TourZivadOervice';
  readonly tours$ = this.data$;
  protected readonly dataName = 'Tours';
  private readonly byId = new IdIndex(this.tours$);

  constructor(logger: LoggingService, dao: TourDaoService) {
    super(logger, dao);
  }

  getTourById(id: KEZObjectId | undefined): Tour | undefined {
    return this.byId.find(id);
  }

  /**
   * `TourChanges` limits the changes to the attributes with a local status; other attributes of a
   * tour come with the download.
   */
  updateTour(id: KEZObjectId, changes: TourChanges, within?: DbTarget): Promise<void> {
    return this.changeRecord(id, changes, within);
  }

  /** @param currentId the tour that the user is on stays, though the download may lack it */
  async updateTours(toursDto: unknown, currentId?: KEZObjectId, within?: DbTarget): Promise<void> {
    // Looked up before `receive`, while the old list is still there. If there is no current tour,
    // `current && [current]` stays undefined and no tour is passed on to be kept.
    const current = this.getTourById(currentId);
    await this.receive(toursDto, within, current && [current]);
  }

  override reset(): Promise<void> {
    return this.clear();
  }
}
