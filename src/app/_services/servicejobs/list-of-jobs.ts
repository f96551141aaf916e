import type { Servicejob } from '../../_model/servicejob';
import type { ServicejobsService } from './servicejobs.service';

/** For downloads that give what belongs to the jobs on the device. */
export function listOfJobs({ servicejobs$ }: ServicejobsService): { sjoblist: string } {
  const jobs = confirmedJobs(servicejobs$.value);
  return { sjoblist: jobs.map((job) => job.getKezId()).join(',') };
}

/** With the tickets the back end sends only jobs that a request does not name: those of earlier tickets must come again. */
export function confirmedJobs(jobs: readonly Servicejob[]): Servicejob[] {
  return jobs.filter((job) => !job.isFromEarlierTickets);
}
