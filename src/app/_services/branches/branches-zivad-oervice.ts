/*
 * Holds the branches in memory and merges what comes from three sides: its own paged download,
 * branches that other downloads bring, and changes made on this device. A run goes from `presync`
 * through the download and the updates by others to `postsync`. The download keeps branches that
 * it lacked and marks them as missing, an update replaces marked ones with new instances, and
 * `postsync` removes those still marked.
 */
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
import type { DbTarget } from '../persistence/db-target';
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
  /** Those that the last download lacked. */
  private missing: ReadonlySet<Branch> = new Set();

  /**
   * `dao` is declared again with a narrower type, because `postsync` needs its `delete`.
   */
  constructor(
    logger: LoggingService,
    protected override readonly dao: BranchesDaoService,
    downloads: DownloadService,
  ) {
    super(logger, dao, downloads);
  }

  getBranchById(id: KEZObjectId | undefined): Branch | undefined {
    return this.byId.find(id);
  }

  override async presync(): Promise<void> {
    // Marks left from an earlier run would let `postsync` delete branches even if this run
    // downloaded none.
    this.missing = new Set();
  }

  override async postsync(): Promise<void> {
    // Marks belong to instances, not ids. If 70 and 71 are marked and `updateBranches` brings 71
    // again, the list holds a new object for 71, and only 70 is withdrawn.
    const withdrawn = this.branches$.value.filter((branch) => this.missing.has(branch));
    if (!withdrawn.length) return;
    // Storage comes first: if the deletion fails, the list in memory stays as it was.
    await this.dao.delete(withdrawn);
    await this.publishChange((before) => before.filter((branch) => !this.missing.has(branch)));
  }

  async updateBranches(branchesDto: ServerRecordOf<Branch>[], within?: DbTarget): Promise<void> {
    try {
      const branches = await this.dao.fromServer(branchesDto);
      this.logger.log(this.serviceName, '- Received new branches from other Kez component', branches.length);
      await this.dao.save(branches, within);
      // Published only after saving, so a failed save leaves the list unchanged. Where an id
      // occurs in both lists, the received branch wins.
      await this.publishChange((before) => uniqueRecords(before, branches), within);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error parsing Branches: ', error);
      // Passed on after logging, so that the caller does not go on as if the branches had been
      // stored.
      throw error;
    }
  }

  async updateBranch(branch: Branch, within?: DbTarget): Promise<void> {
    // Until the stored list is read, the check below could take a known branch for an unknown one
    // and drop the change.
    if (!within) await this.loaded();
    // A branch that is not in the list is neither saved nor published, so a late change does not
    // bring back a removed one.
    if (!this.branches$.value.some(({ id }) => KEZObject.equals(id, branch.id))) return;
    await this.dao.save([branch], within);
    await this.publishChange(
      (before) => before.map((known) => (KEZObject.equals(known.id, branch.id) ? branch : known)),
      within,
    );
  }

  /**
   * Some branches come only with the jobs, which are downloaded later: the stops would lose theirs if the run broke off
   * in between. What nobody has brought again goes in `postsync`.
   */
  protected override async renew(): Promise<Branch[]> {
    const downloaded = await this.download();
    const all = uniqueRecords(this.branches$.value, downloaded);
    // The downloaded branches stand at the end of `all`, so what precedes them was not in the
    // download. With 1, 70 and 71 before and 2 downloaded, `all` has four entries and the first 4
    // - 1 = 3 are missing. This count needs each id to occur just once in `downloaded`.
    this.missing = new Set(all.slice(0, all.length - downloaded.length));
    return all;
  }
}
