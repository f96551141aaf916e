/*
 * Token under which the storage of the whole tag state list is injected.
 */
import type { TagState } from '../../_model/tag-state';
import { DataDaoService } from '../data/data-dao.service';

export abstract class TagStatesDaoService extends DataDaoService<TagState[]> {}
