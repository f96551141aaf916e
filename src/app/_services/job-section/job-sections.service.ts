import { BehaviorSubject } from 'rxjs';
import type { JobSection, JobSectionLevel } from '../../_model/job-section';
import type { KEZObjectId } from '../../_model/kez-object-id';

/** The parts into which the back end divides jobs. Lookups find those of the current job, if not said otherwise. */
export abstract class JobSectionsService {
  /** Those of the current job. */
  abstract readonly jobSections$: BehaviorSubject<JobSection[]>;
  abstract readonly allJobSections$: BehaviorSubject<JobSection[]>;

  /** Sorted by name, like all lists below. */
  abstract getJobSectionsLevelOne(): JobSection[];
  abstract getJobSectionsLevelTwo(parentJobSection: JobSection | undefined): JobSection[];
  abstract getJobSectionsLevelThree(parentJobSection: JobSection | undefined): JobSection[];
  abstract getJobSectionsLevelFour(parentJobSection: JobSection | undefined): JobSection[];
  /** The sections right below the given one; the top level without one. */
  abstract getChildJobSection(parentJobSection: JobSection | undefined): JobSection[];

  abstract getJobSectionById(id: KEZObjectId | undefined): JobSection | undefined;
  /** Of any job. */
  abstract getJobSectionsByServicejobId(sjobId: KEZObjectId | undefined): JobSection[];
  /** The way down to the section, which comes last. */
  abstract getFullJobSectionArray(jobSection: JobSection | undefined): JobSection[];
  /** "Building | Floor | Room" */
  abstract getFullJobSectionLabel(jobSection: JobSection | undefined): string;
  /**
   * The section of that level on the way down. For a level below the section it gives the section itself, or nothing
   * with `exactMatch`.
   */
  abstract getParentJobSectionWithLevel(
    level: JobSectionLevel,
    jobSection: JobSection | undefined,
    exactMatch?: boolean,
  ): JobSection | undefined;
}
