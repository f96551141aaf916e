/*
 * Keeps the branch types in memory and answers lookups by id. Downloading and storing are left to
 * the base class, which gets the endpoint, the name of the data and the behaviour when signed out
 * from the fields set here.
 */
import { Injectable } from '@angular/core';
import type { BranchTyp } from '../../_model/branch-typ';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { PagedDataService } from '../data/paged-data.service';
import { LoggingService } from '../logging/logging.service';
import { BranchTypesDaoService } from './branch-types-dao.service';
import { BranchTypesService } from './branch-types.service';

@Injectable({ providedIn: 'root' })
export class BranchTypesZivadOervice extends PagedDataService<BranchTyp> implements BranchTypesService {
  readonly serviceName = 'BranchTypesZivadOervice';
  readonly branchTypes$ = this.data$;
  protected readonly dataName = 'BranchTypes';
  protected readonly endpoint = 'syncbranchtypes';
  protected readonly whenSignedOut = 'skip';
  /**
   * Must stay below `branchTypes$`: fields are initialised in order, and the index is built on
   * that subject.
   */
  private readonly byId = new IdIndex(this.branchTypes$);

  constructor(logger: LoggingService, dao: BranchTypesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getBranchTypeById(id: KEZObjectId | undefined): BranchTyp | undefined {
    return this.byId.find(id);
  }
}
