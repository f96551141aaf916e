import { BehaviorSubject } from 'rxjs';
import type { Branch } from '../../_model/branch';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { ServerRecordOf } from '../../_model/kez-record';
import type { DbTarget } from '../persistence/db-target';

/** The customer sites at which jobs are done. */
export abstract class BranchesService {
  abstract readonly branches$: BehaviorSubject<Branch[]>;
  /** Both parts of the id must match exactly; its `objRef` is not compared. */
  abstract getBranchById(id: KEZObjectId | undefined): Branch | undefined;
  /** Takes over branches that another download delivered. */
  abstract updateBranches(branchesDto: ServerRecordOf<Branch>[], within?: DbTarget): Promise<void>;
  /** Saves a branch that was changed on this device. */
  abstract updateBranch(branch: Branch, within?: DbTarget): Promise<void>;
  abstract presync(): Promise<void>;
  abstract postsync(): Promise<void>;
}
