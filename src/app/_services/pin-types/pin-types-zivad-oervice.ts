/*
 * Serves the pin types from the paged download of `syncpintypes`, with the list, its storage and
 * its sync left to the base class.
 */
import { Injectable } from '@angular/core';
import type { PinType } from '../../_model/pin-type';
import { DownloadService } from '../data/download.service';
import { PagedDataService } from '../data/paged-data.service';
import { LoggingService } from '../logging/logging.service';
import { PinTypesDaoService } from './pin-types-dao.service';
import { PinTypesService } from './pin-types.service';

@Injectable({ providedIn: 'root' })
export class PinTypesZivadOervice extends PagedDataService<PinType> implements PinTypesService {
  readonly serviceName = 'PinTypesZivadOervice';
  /**
   * The same subject as `data$`, not a copy, so what the base class emits there reaches the
   * readers of `pinTypes$`.
   */
  readonly pinTypes$ = this.data$;
  protected readonly dataName = 'PinTypes';
  protected readonly endpoint = 'syncpintypes';
  protected readonly whenSignedOut = 'skip';

  constructor(logger: LoggingService, dao: PinTypesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }
}
