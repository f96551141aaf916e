/*
 * Keeps the list of worktypes and answers lookups from what is in memory at the moment of the
 * call. Fetching and storing are left to the base class, which is set up through the DAO and the
 * download service; the fields here tell it which data it handles. An id search goes through an
 * index over the same subject that callers observe, while the two defaults are found by their
 * syscode.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Worktype } from '../../_model/worktype';
import { DownloadService } from '../data/download.service';
import { ID_MATCH, IdIndex } from '../data/id-index';
import { SyncedDataService } from '../data/synced-data.service';
import { LoggingService } from '../logging/logging.service';
import { WorktypesDaoService } from './worktypes-dao.service';
import { WorktypesService } from './worktypes.service';

@Injectable({ providedIn: 'root' })
export class WorktypesZivadOervice extends SyncedDataService<Worktype[]> implements WorktypesService {
  readonly serviceName = 'WorktypesZivadOervice';
  readonly worktypes$ = this.data$;
  protected readonly dataName = 'Worktypes';
  protected readonly endpoint = 'syncworktypes';
  protected readonly whenSignedOut = 'fail';
  /**
   * Must stay below `worktypes$`: fields are initialised in order, so the index would otherwise
   * receive undefined.
   */
  private readonly byId = new IdIndex(this.worktypes$, ID_MATCH.loose);

  constructor(logger: LoggingService, dao: WorktypesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getWorktypeById(id: KEZObjectId | undefined): Worktype | undefined {
    return this.byId.find(id);
  }

  getDefaultWorktype(): Worktype | undefined {
    // Gives undefined while the current list holds no such entry, so callers must cope with that.
    return this.worktypes$.value.find(({ syscode }) => syscode === 'COMMON');
  }

  getDefaultCustomerWorktype(): Worktype | undefined {
    return this.worktypes$.value.find(({ syscode }) => syscode === 'CLIENT');
  }
}
