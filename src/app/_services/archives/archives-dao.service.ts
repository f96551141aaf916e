/*
 * Narrows the general data store contract to a list of archives.
 */
import type { Archive } from '../../_model/archive';
import { DataDaoService } from '../data/data-dao.service';

export abstract class ArchivesDaoService extends DataDaoService<Archive[]> {}
