/*
 * Token under which the storage of the tag templates is injected.
 */
import type { TagTemplate } from '../../_model/tag-template';
import { DataDaoService } from '../data/data-dao.service';

export abstract class TagTemplatesDaoService extends DataDaoService<TagTemplate[]> {}
