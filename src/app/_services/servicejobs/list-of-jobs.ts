import type { ServicejobsService } from './servicejobs.service';

/**
 * For downloads that give what belongs to the jobs on the device. With the tickets the back end sends only jobs that are
 * not named here: those of earlier tickets must come again.
 */
export function listOfJobs({ servicejobs$ }: ServicejobsService): { sjoblist: string } {
  const jobs = servicejobs$.value.filter((job) => !job.isFromEarlierTickets);
  return { sjoblist: jobs.map((job) => job.getKezId()).join(',') };
}
