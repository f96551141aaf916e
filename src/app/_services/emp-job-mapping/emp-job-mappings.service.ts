import { BehaviorSubject, Observable } from 'rxjs';
import type { Car } from '../../_model/car';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { Employee } from '../../_model/employee';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';

/** Who is planned for which job, and when. */
export abstract class EmpJobMappingsService {
  /** Absent until loaded. */
  abstract readonly empJobMappings$: BehaviorSubject<EmpJobMapping[] | undefined>;
  /** The leader of today's crew, each time that crew becomes the user's team. */
  abstract readonly crewLeader$: Observable<KEZObjectId>;
  abstract getTodaysPlannedEmployees(): Employee[];
  abstract getTodaysPlannedCar(): Car | undefined;
  /** @param dayTs any time of the day */
  abstract getEmpJobMappingForSjobIdAndDay(
    jobId: KEZObjectId | undefined,
    dayTs: number | undefined,
  ): EmpJobMapping | undefined;
  /** From today on. */
  abstract getUpcomingEmpJobMappingForSjobId(jobId: KEZObjectId | undefined): EmpJobMapping[];
  /** For a job that was created on this device. The list has it at once. */
  abstract createEmpJobMappingForToday(servicejob: Servicejob): Promise<void>;
  abstract removeEmpJobMapping(servicejob: Servicejob): Promise<void>;
}
