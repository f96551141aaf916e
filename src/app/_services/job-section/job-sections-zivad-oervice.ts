/*
 * Holds the sections of all jobs on the device and answers questions about those of the current
 * job. Each new list of sections is first grouped by job; then the group of the current job
 * becomes a tree and is published in `jobSections$`. A change of the current job repeats only the
 * second step. The lookups by level, id or path read that tree, so their answers change with the
 * job. Sections arrive from the device's storage, from the paged download or, with an older back
 * end, together with the jobs.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, combineLatest, distinctUntilChanged, map } from 'rxjs';
import { JOB_SECTION_LEVELS, type JobSection, type JobSectionLevel } from '../../_model/job-section';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { groupBy } from '../../_util/functions/group-by';
import { ClientStateService } from '../client-state/client-state.service';
import { APILevel } from '../communication/api-level';
import { DownloadService } from '../data/download.service';
import { PagedDataService } from '../data/paged-data.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { whenSettled } from '../initialize/when-settled';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { listOfJobs } from '../servicejobs/list-of-jobs';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { JobSectionTree } from './job-section-tree';
import { JobSectionsDaoService } from './job-sections-dao.service';
import { JobSectionsService } from './job-sections.service';

@Injectable({ providedIn: 'root' })
export class JobSectionsZivadOervice extends PagedDataService<JobSection> implements JobSectionsService {
  readonly serviceName = 'JobSectionsZivadOervice';
  /**
   * The same subject as `data$`, under the name that the abstract service promises. Field
   * initializers run after `super()`, so the subject of the base class exists here.
   */
  readonly allJobSections$ = this.data$;
  readonly jobSections$ = new BehaviorSubject<JobSection[]>([]);
  protected readonly dataName = 'JobSections';
  protected readonly endpoint = 'syncjobsections';
  protected readonly whenSignedOut = 'skip';

  /**
   * By the server id of the job. Sections without a job lie under undefined, where no lookup
   * reaches them.
   */
  private byJob: ReadonlyMap<number | undefined, JobSection[]> = new Map();
  private tree = new JobSectionTree([]);

  constructor(
    logger: LoggingService,
    dao: JobSectionsDaoService,
    downloads: DownloadService,
    private readonly clientStateService: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
  ) {
    super(logger, dao, downloads);
    // Must be subscribed before the `combineLatest` below: a subject calls its subscribers in the
    // order of their subscription, and the second one reads `byJob`. The other way round, the tree
    // would be built from the former list.
    this.allJobSections$.subscribe((sections) => {
      this.byJob = groupBy(sections, ({ servicejob }) => servicejob?.id.kezId);
    });
    // The client state changes for other reasons too. Comparing the server ids keeps the tree and
    // the published list as they are while the job stays the same.
    const currentJob$ = clientStateService.theState.pipe(
      map((state) => state?.serviceJobId),
      distinctUntilChanged((a, b) => a?.kezId === b?.kezId),
    );
    // The tree is replaced before the list is published, so that a subscriber of `jobSections$`
    // who calls a lookup at once gets sections of the new job.
    combineLatest([currentJob$, this.allJobSections$]).subscribe(([jobId]) => {
      const sections = this.getJobSectionsByServicejobId(jobId);
      this.tree = new JobSectionTree(sections);
      this.jobSections$.next(sections);
    });
  }

  /**
   * Without a server id, or for a job without sections, the list is empty. Otherwise it is the
   * array held in `byJob`, not a copy, so callers must not sort or change it.
   */
  getJobSectionsByServicejobId(sjobId: KEZObjectId | undefined): JobSection[] {
    return (sjobId?.kezId && this.byJob.get(sjobId.kezId)) || [];
  }

  getJobSectionById(id: KEZObjectId | undefined): JobSection | undefined {
    return this.tree.find(id);
  }

  getJobSectionsLevelOne(): JobSection[] {
    return this.tree.at('LEVEL_1');
  }

  /**
   * Without a section above, the answer is an empty list. Asking the tree would instead give the
   * sections of this level that came without a reference to one above.
   */
  getJobSectionsLevelTwo(parentJobSection: JobSection | undefined): JobSection[] {
    return parentJobSection ? this.tree.at('LEVEL_2', parentJobSection) : [];
  }

  getJobSectionsLevelThree(parentJobSection: JobSection | undefined): JobSection[] {
    return parentJobSection ? this.tree.at('LEVEL_3', parentJobSection) : [];
  }

  getJobSectionsLevelFour(parentJobSection: JobSection | undefined): JobSection[] {
    return parentJobSection ? this.tree.at('LEVEL_4', parentJobSection) : [];
  }

  getChildJobSection(parentJobSection: JobSection | undefined): JobSection[] {
    if (!parentJobSection) return this.getJobSectionsLevelOne();
    const { level } = parentJobSection;
    // The next entry of the list of levels: a LEVEL_2 section leads to LEVEL_3. Behind the last
    // level the index finds nothing, and a section without a level has none below either; both end
    // in the empty list.
    const below = level && JOB_SECTION_LEVELS[JOB_SECTION_LEVELS.indexOf(level) + 1];
    if (below) return this.tree.at(below, parentJobSection);
    this.logger.log(this.serviceName, '- no sections below the level', level);
    return [];
  }

  getFullJobSectionArray(jobSection: JobSection | undefined): JobSection[] {
    return jobSection ? this.tree.pathTo(jobSection) : [];
  }

  /**
   * Sections above that are not known are left out: a LEVEL_3 section whose parent was not sent
   * gives its own label only.
   */
  getFullJobSectionLabel(jobSection: JobSection | undefined): string {
    return this.getFullJobSectionArray(jobSection)
      .map(({ label }) => label)
      .join(' | ');
  }

  getParentJobSectionWithLevel(
    level: JobSectionLevel,
    jobSection: JobSection | undefined,
    exactMatch = false,
  ): JobSection | undefined {
    if (!jobSection) return undefined;
    // Levels are compared as strings, which works because they differ in the last digit only:
    // 'LEVEL_3' > 'LEVEL_2'. A section without a level counts as '', so every level lies below it.
    if (level > (jobSection.level ?? '')) {
      this.logger.warn(
        this.serviceName,
        '- asked for a section above, but',
        level,
        'is below',
        jobSection.level,
      );
      return exactMatch ? undefined : jobSection;
    }
    // Gives undefined if the section of that level is not known, even without `exactMatch`.
    return this.getFullJobSectionArray(jobSection).find((section) => section.level === level);
  }

  /** An older back end sends the sections with the jobs. */
  async updateJobSections(jobSectionsDto: unknown, within?: DbTarget): Promise<void> {
    // All three steps take part in the same transaction, if there is one. A failed conversion or
    // save rejects before anything is published.
    const sections = await this.dao.fromServer(jobSectionsDto, within);
    await this.dao.save(sections, within);
    this.publishStored(() => sections, within);
  }

  override async sync(apiLevel: APILevel): Promise<void> {
    // Such a back end is not asked for sections; they arrive through `updateJobSections`.
    if (apiLevel < APILevel.DEDICATED_JOBSECTIONS) {
      this.logger.log(this.serviceName, '- the sections come with the jobs at the API level', apiLevel);
      return;
    }
    await super.sync(apiLevel);
  }

  /**
   * The body of the first request: it names the jobs whose sections are wanted, so the jobs have
   * to be on the device before the sections are synchronized.
   */
  protected override requestData() {
    return listOfJobs(this.servicejobsService);
  }

  protected override async loadLocalData(): Promise<void> {
    // `whenSettled` also resolves after a failure, so the result must be checked. Stored sections
    // are read only once the client state, which names the current job, has loaded.
    if ((await whenSettled(this.clientStateService)) === InitializeStatus.FAILED_INITIALIZE)
      throw new Error('There is no working state');
    await super.loadLocalData();
  }
}
