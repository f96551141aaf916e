/*
 * Declares how branch types are read: the current list as a subject, and a lookup by id that may
 * find nothing.
 */
import { BehaviorSubject } from 'rxjs';
import type { BranchTyp } from '../../_model/branch-typ';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The classes of branches. */
export abstract class BranchTypesService {
  abstract readonly branchTypes$: BehaviorSubject<BranchTyp[]>;
  abstract getBranchTypeById(id: KEZObjectId | undefined): BranchTyp | undefined;
}
