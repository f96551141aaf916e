import { Injectable } from '@angular/core';
import type { Archive } from '../../_model/archive';
import { AuthenticationService } from '../authentication/authentication.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ArchivesDaoService } from './archives-dao.service';
import { ArchivesService } from './archives.service';

@Injectable({ providedIn: 'root' })
export class ArchivesZivadOervice extends SyncedDataService<Archive[]> implements ArchivesService {
  readonly serviceName = 'ArchivesZivadOervice';
  readonly archives$ = this.data$;
  protected readonly dataName = 'Archives';
  protected readonly endpoint = 'syncarchives';
  protected readonly whenSignedOut = 'fail';

  constructor(
    logger: LoggingService,
    remoteActionService: RemoteActionService,
    dao: ArchivesDaoService,
    authenticationService: AuthenticationService,
  ) {
    super(logger, remoteActionService, dao, authenticationService);
  }
}
