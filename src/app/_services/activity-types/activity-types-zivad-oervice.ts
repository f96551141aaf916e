/*
 * Holds the activity types that its base class syncs from the server, and finds single ones by id.
 * Both ways of reading rest on the same stream, so a lookup follows the list that subscribers see.
 */
import { Injectable } from '@angular/core';
import type { ActivityType } from '../../_model/activity-type';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadService } from '../data/download.service';
import { ID_MATCH, IdIndex } from '../data/id-index';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { ActivityTypesDaoService } from './activity-types-dao.service';
import { ActivityTypesService } from './activity-types.service';

@Injectable({ providedIn: 'root' })
export class ActivityTypesZivadOervice
  extends SyncedDataService<ActivityType[]>
  implements ActivityTypesService
{
  readonly serviceName = 'ActivityTypesZivadOervice';
  /**
   * The very subject of the base class under the name that the contract asks for, not a copy.
   */
  readonly activityTypes$ = this.data$;
  protected readonly dataName = 'ActivityTypes';
  protected readonly endpoint = 'syncactivitytypes';
  protected readonly whenSignedOut = 'fail';
  /**
   * Has to stay below activityTypes$, because fields are initialised in the order they are written
   * and the index needs the stream.
   */
  private readonly byId = new IdIndex(this.activityTypes$, ID_MATCH.loose);

  constructor(logger: LoggingService, dao: ActivityTypesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getActivityTypeById(id: KEZObjectId | undefined): ActivityType | undefined {
    return this.byId.find(id);
  }
}
