import { Injectable } from '@angular/core';
import type { Branch } from '../../_model/branch';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ServerRecordOf } from '../../_model/kez-record';
import { DownloadService } from '../data/download.service';
import { IdIndex } from '../data/id-index';
import { PagedDataService } from '../data/paged-data.service';
import { uniqueRecords } from '../data/unique-records';
import { LoggingService } from '../logging/logging.service';
import { BranchesDaoService } from './branches-dao.service';
import { BranchesService } from './branches.service';

@Injectable({ providedIn: 'root' })
export class BranchesZivadOervice extends PagedDataService<Branch> implements BranchesService {
  readonly serviceName = 'BranchesZivadOervice';
  readonly branches$ = this.data$;
  protected readonly dataName = 'Branches';
  protected readonly endpoint = 'syncbranches';
  protected readonly whenSignedOut = 'skip';
  private readonly byId = new IdIndex(this.branches$);

  constructor(logger: LoggingService, dao: BranchesDaoService, downloads: DownloadService) {
    super(logger, dao, downloads);
  }

  getBranchById(id: KEZObjectId | undefined): Branch | undefined {
    return this.byId.find(id);
  }

  async updateBranches(branchesDto: ServerRecordOf<Branch>[]): Promise<void> {
    try {
      const branches = this.dao.fromServer(branchesDto);
      this.logger.log(this.serviceName, '- Received new branches from other Kez component', branches.length);
      await this.dao.save(branches);
      await this.loaded();
      // After a failed download there may be more on the device than in memory.
      if (this.branches$.value.length) this.publish(uniqueRecords(this.branches$.value, branches));
      else await this.reload();
    } catch (error) {
      this.logger.error(this.serviceName, 'Error parsing Branches: ', error);
      throw error;
    }
  }

  async updateBranch(branch: Branch): Promise<void> {
    await this.loaded();
    const branches = [...this.branches$.value];
    const index = branches.findIndex(({ id }) => KEZObject.equals(id, branch.id));
    if (index < 0) return;
    branches[index] = branch;
    this.publish(branches);
    await this.dao.save([branch]);
  }
}
