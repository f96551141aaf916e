/*
 * Adds the deletion of given branches to what the storage of a list offers.
 */
import type { Branch } from '../../_model/branch';
import { DataDaoService } from '../data/data-dao.service';

export abstract class BranchesDaoService extends DataDaoService<Branch[]> {
  abstract delete(branches: readonly Branch[]): Promise<void>;
}
