/*
 * Supplies the list of required user actions by configuring SyncedDataService. The fields name the
 * endpoint, the level that is needed and the behaviour when signed out; the base class does the
 * work with the DAO and the download service that the constructor passes on.
 */
import { Injectable } from '@angular/core';
import type { RequiredUserAction } from '../../_model/required-user-action';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { RequiredUserActionsDaoService } from './required-user-actions-dao.service';
import { RequiredUserActionsService } from './required-user-actions.service';

@Injectable({ providedIn: 'root' })
export class RequiredUserActionsZivadOervice
  extends SyncedDataService<readonly RequiredUserAction[]>
  implements RequiredUserActionsService
{
  readonly serviceName = 'RequiredUserActionsZivadOervice';
  /**
   * Another name for the base class's subject, not a copy. Field initialisers run after super()
   * has returned, so the constructor of the base class cannot read any of the fields set here.
   */
  readonly requiredUserActions$ = this.data$;
  protected readonly dataName = 'RequiredUserActions';
  protected readonly endpoint = 'requireduseractions';
  protected readonly whenSignedOut = 'skip';
  protected override readonly neededLevel = APILevel.REQUIREDUSERACTIONS;

  constructor(logger: LoggingService, dao: RequiredUserActionsDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }
}
