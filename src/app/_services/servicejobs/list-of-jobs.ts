import type { ServicejobsService } from './servicejobs.service';

/** For downloads that give what belongs to the jobs on the device. */
export function listOfJobs({ servicejobs$ }: ServicejobsService): { sjoblist: string } {
  return { sjoblist: servicejobs$.value.map((job) => job.getKezId()).join(',') };
}
