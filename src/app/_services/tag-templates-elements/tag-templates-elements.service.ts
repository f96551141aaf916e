import type { BehaviorSubject } from 'rxjs';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TagTemplateElement } from '../../_model/tag-template-element';

export abstract class TagTemplatesElementsService {
  /** The tags of all templates. */
  abstract readonly tags$: BehaviorSubject<TagTemplateElement[]>;
  /** From the root down to the tag itself. */
  abstract getTagHierarchyForTagId(tagId: number | undefined): TagTemplateElement[];
  /** Both parts of the id must match exactly. */
  abstract getTagTemplateElementById(id: KEZObjectId | undefined): TagTemplateElement | undefined;
}
