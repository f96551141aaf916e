/*
 * Gives the storage of reason lists an abstract class that can serve as injection token.
 */
import type { Reason } from '../../_model/reason';
import { DataDaoService } from '../data/data-dao.service';

export abstract class ReasonsDaoService extends DataDaoService<Reason[]> {}
