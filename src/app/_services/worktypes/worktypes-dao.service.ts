/*
 * Narrows the general data access base to lists of work types.
 */
import type { Worktype } from '../../_model/worktype';
import { DataDaoService } from '../data/data-dao.service';

export abstract class WorktypesDaoService extends DataDaoService<Worktype[]> {}
