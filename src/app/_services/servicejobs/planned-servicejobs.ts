/*
 * Publishes the jobs whose planning entries start today, and does so anew when the jobs or the
 * planning change. Each update first creates entries for jobs made on this device today that have
 * none, and then builds the list from the entries.
 */
import { BehaviorSubject, merge } from 'rxjs';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import { TimeUtils } from '../../_util/functions/time-utils';
import type { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import type { LoggingService } from '../logging/logging.service';
import type { ServicejobsService } from './servicejobs.service';
import { takenOver } from './taken-over';

const NAME = 'PlannedServicejobs';

/** The jobs of today. What the user creates today belongs to them. */
export class PlannedServicejobs {
  readonly planned$ = new BehaviorSubject<Servicejob[]>([]);
  private isDue = false;

  constructor(
    private readonly logger: LoggingService,
    private readonly servicejobs: Pick<ServicejobsService, 'servicejobs$' | 'getServiceJobById'>,
    private readonly planning: EmpJobMappingsService,
  ) {
    merge(servicejobs.servicejobs$, planning.empJobMappings$).subscribe(() => this.updateSoon());
  }

  /** Once for all changes of a moment: a download publishes several lists. */
  private updateSoon(): void {
    if (this.isDue) return;
    this.isDue = true;
    queueMicrotask(() => {
      // Lowered before the update, so that a change which the update itself causes leads to
      // another round.
      this.isDue = false;
      this.update();
    });
  }

  private update(): void {
    // Until the planning is there, a job cannot be seen to have an entry, and would get a second
    // one.
    if (this.planning.empJobMappings$.value) this.planNewJobs();
    // An entry whose job is not on the device adds nothing to the list.
    const planned = this.todaysMappings().flatMap(
      ({ jobid }) => this.servicejobs.getServiceJobById(jobid) ?? [],
    );
    this.logger.log(NAME, '- jobs planned for today', planned.length);
    this.planned$.next(planned);
  }

  private planNewJobs(): void {
    const jobs = this.servicejobs.servicejobs$.value;
    for (const job of jobs) {
      if (!job.isLocal() || !job.createdtstamp || !TimeUtils.isToday(job.createdtstamp)) continue;
      if (this.todaysMappings().some(({ jobid }) => KEZObject.equals(jobid, job.id))) continue;
      if (takenOver(job, jobs)) continue;
      // Not awaited: a failure is logged, and the next update tries again.
      this.planning
        .createEmpJobMappingForToday(job)
        .catch((error: unknown) => this.logger.error(NAME, '- could not plan a new job', error));
    }
  }

  private todaysMappings(): EmpJobMapping[] {
    // An entry without a start counts as 0, a moment in 1970, and so is not of today.
    return (this.planning.empJobMappings$.value ?? []).filter(({ plannedfromts = 0 }) =>
      TimeUtils.isToday(plannedfromts),
    );
  }
}
