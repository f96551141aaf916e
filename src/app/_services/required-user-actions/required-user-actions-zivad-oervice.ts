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
  readonly requiredUserActions$ = this.data$;
  protected readonly dataName = 'RequiredUserActions';
  protected readonly endpoint = 'requireduseractions';
  protected readonly whenSignedOut = 'skip';

  constructor(logger: LoggingService, dao: RequiredUserActionsDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  override async sync(apiLevel: APILevel): Promise<void> {
    if (apiLevel >= APILevel.REQUIREDUSERACTIONS) return super.sync(apiLevel);
    this.logger.log(
      this.serviceName,
      '- Backend API is too low to load required user actions init with none',
      apiLevel,
    );
    await this.clear();
    await this.dao.save(this.dao.empty);
  }
}
