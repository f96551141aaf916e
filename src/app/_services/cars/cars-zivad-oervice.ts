/*
 * Offers the cars to the app and finds single ones by id. The base class holds the list in `data$`
 * and is given the storage and the downloads; `cars$` is the same stream under the name that
 * `CarsService` asks for.
 */
import { Injectable } from '@angular/core';
import type { Car } from '../../_model/car';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { CarsDaoService } from './cars-dao.service';
import { CarsService } from './cars.service';

@Injectable({ providedIn: 'root' })
export class CarsZivadOervice extends SyncedDataService<Car[]> implements CarsService {
  readonly serviceName = 'CarsZivadOervice';
  readonly cars$ = this.data$;
  protected readonly dataName = 'Cars';
  protected readonly endpoint = 'synccars';
  protected readonly whenSignedOut = 'skip';
  /**
   * Reads `cars$` while the fields are initialised, so it has to stay below it.
   */
  private readonly byId = new IdIndex(this.cars$);

  constructor(logger: LoggingService, dao: CarsDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getCarById(id: KEZObjectId | undefined): Car | undefined {
    return this.byId.find(id);
  }
}
