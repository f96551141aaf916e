/*
 * Holds the tags of all templates and finds them by id. `updateTagTemplatesElements` passes
 * received elements to the base class, whose `data$` is published as `tags$` and feeds the index.
 * The hierarchy is walked through that same index.
 */
import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TagTemplateElement } from '../../_model/tag-template-element';
import { IdIndex } from '../data/id-index';
import { ReceivedDataService } from '../data/received-data.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { TagTemplatesElementsDaoService } from './tag-templates-elements-dao.service';
import { TagTemplatesElementsService } from './tag-templates-elements.service';

@Injectable({ providedIn: 'root' })
export class TagTemplatesElementsZivadOervice
  extends ReceivedDataService<TagTemplateElement>
  implements TagTemplatesElementsService
{
  readonly serviceName = 'TagTemplatesElementsZivadOervice';
  readonly tags$ = this.data$;
  protected readonly dataName = 'TagTemplatesElements';
  /**
   * Must stay below `tags$`, which it reads while the fields are initialised.
   */
  private readonly byId = new IdIndex(this.tags$);

  constructor(logger: LoggingService, dao: TagTemplatesElementsDaoService) {
    super(logger, dao);
  }

  getTagHierarchyForTagId(tagId: number | undefined): TagTemplateElement[] {
    const hierarchy: TagTemplateElement[] = [];
    let tag = this.tagWithId(tagId);
    // Climbs from the tag to its parents, putting each in front, so 63 gives 61, 62, 63. A missing
    // parent ends the walk, and so does a tag already listed, without which a circle would never
    // end.
    while (tag && !hierarchy.includes(tag)) {
      hierarchy.unshift(tag);
      tag = this.tagWithId(tag.parent?.getKezId());
    }
    return hierarchy;
  }

  getTagTemplateElementById(id: KEZObjectId | undefined): TagTemplateElement | undefined {
    return this.byId.find(id);
  }

  async updateTagTemplatesElements(elementsDto: unknown, within?: DbTarget): Promise<void> {
    await this.receive(elementsDto, within);
  }

  private tagWithId(kezId: number | undefined): TagTemplateElement | undefined {
    // The index needs both parts of an id, so the type is added to the bare number. 0 counts as no
    // id.
    return kezId ? this.byId.find({ kezId, objRef: 'kez/TagTemplateElement' }) : undefined;
  }
}
