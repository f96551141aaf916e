/*
 * Offers the archives as synced data, with loading, storing and fetching left to
 * SyncedDataService. This class adds just the endpoint, the names, and the choice to fail when
 * signed out, where the app parameters choose to skip.
 */
import { Injectable } from '@angular/core';
import type { Archive } from '../../_model/archive';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { ArchivesDaoService } from './archives-dao.service';
import { ArchivesService } from './archives.service';

@Injectable({ providedIn: 'root' })
export class ArchivesZivadOervice extends SyncedDataService<Archive[]> implements ArchivesService {
  readonly serviceName = 'ArchivesZivadOervice';
  /**
   * The subject of the base class itself, not a copy, so subscribers see what the base publishes
   * there.
   */
  readonly archives$ = this.data$;
  protected readonly dataName = 'Archives';
  protected readonly endpoint = 'syncarchives';
  protected readonly whenSignedOut = 'fail';

  constructor(logger: LoggingService, dao: ArchivesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }
}
