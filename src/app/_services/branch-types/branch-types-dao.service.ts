/*
 * Gives the storage of branch types an abstract class that can serve as injection token.
 */
import type { BranchTyp } from '../../_model/branch-typ';
import { DataDaoService } from '../data/data-dao.service';

export abstract class BranchTypesDaoService extends DataDaoService<BranchTyp[]> {}
