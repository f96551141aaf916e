/*
 * Token under which the storage of the tag template elements is injected.
 */
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { DataDaoService } from '../data/data-dao.service';

export abstract class TagTemplatesElementsDaoService extends DataDaoService<TagTemplateElement[]> {}
