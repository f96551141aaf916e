import type { BehaviorSubject } from 'rxjs';
import type { TagState } from '../../_model/tag-state';
import type { TagTemplateElement } from '../../_model/tag-template-element';

/** What the photo documentation of each job holds under each tag. */
export abstract class TagStatesService {
  static readonly PERSISTED_TAG_STATES = 'tagStates';
  /** The property of a `TagTemplateElement` that holds its state. */
  static readonly TAG_STATE = '_state';

  /** Of all jobs. */
  abstract readonly tagStatesForPhotodocForServiceJobs$: BehaviorSubject<TagState[]>;
  /** The tags of the current job, each with its state; empty for a job that asks for no photos. */
  abstract readonly tagTemplatesWithStateForPhotodocForServiceJob$: BehaviorSubject<TagTemplateElement[]>;
  /**
   * Counts for the tag and for all above it.
   * @param tagHierarchy from `TagTemplatesElementsService.getTagHierarchyForTagId`
   * @param ownerid the job's `kezId`
   */
  abstract incrementTagStateCounter(
    tagHierarchy: readonly TagTemplateElement[],
    amount: number,
    notPossible: boolean,
    ownerid: number | undefined,
    ownerref: string,
  ): Promise<void>;
  /** Whether every required element of the current job's photo documentation has a state. */
  abstract allTagsSet(): boolean;
}
