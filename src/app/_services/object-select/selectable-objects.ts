/*
 * Turns the name of an object type and a filter into a list that a menu can follow. The type
 * decides which service supplies the objects, and the filter matters for jobs and employees only.
 * Jobs come by one of two ways: through the plans, which are tested by day and then resolved to
 * their jobs, or straight from the job list, whole or narrowed to some job types.
 */
import { isToday, startOfToday } from 'date-fns';
import { combineLatest, map, Observable, of } from 'rxjs';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import { BranchesService } from '../branches/branches.service';
import { CarsService } from '../cars/cars.service';
import { EmpJobMappingsService } from '../emp-job-mapping/emp-job-mappings.service';
import { EmployeeService } from '../employee/employee.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';

/** Which objects of a type a menu wants to offer. */
export interface ObjectFilter {
  /** For jobs "today", "past", "future" or "type", for employees "team". */
  filterType?: string | undefined;
  /** For "type": the ids of job types, separated by commas. */
  filterObject?: string | undefined;
}

type IsPlanned = (mapping: EmpJobMapping) => boolean;

/**
 * Looked up by `filterType`. A name that is not listed, such as "type", gives undefined, and the
 * plans are then left alone.
 */
const PLANNED: Record<string, IsPlanned | undefined> = {
  // A plan without a start counts as 0, the beginning of 1970, so it is past and neither today nor
  // ahead.
  today: ({ plannedfromts = 0 }) => isToday(plannedfromts),
  past: ({ plannedfromts = 0 }) => plannedfromts < startOfToday().getTime(),
  // Today's plans lie ahead, too.
  future: ({ plannedfromts = 0 }) => plannedfromts > startOfToday().getTime(),
};

export interface ObjectLists {
  branches: Pick<BranchesService, 'branches$'>;
  cars: Pick<CarsService, 'cars$'>;
  employees: Pick<EmployeeService, 'employees$' | 'team$'>;
  jobs: Pick<ServicejobsService, 'servicejobs$' | 'getServiceJobById'>;
  plans: Pick<EmpJobMappingsService, 'empJobMappings$'>;
}

/** Follows the objects of a type that pass the filter; none for a type that cannot be picked. */
export function selectableObjects(
  lists: ObjectLists,
  objRef: string,
  { filterType = '', filterObject = '' }: ObjectFilter,
): Observable<readonly KEZObject[]> {
  switch (objRef) {
    case 'kez/ServiceJob':
      return selectableJobs(lists, filterType, filterObject);
    case 'kez/Branch':
      return lists.branches.branches$;
    case 'kez/Car':
      return lists.cars.cars$;
    case 'kez/Employee': {
      const { employees$, team$ } = lists.employees;
      // Either list may hold no value; the menu then gets an empty one.
      return (filterType === 'team' ? team$ : employees$).pipe(map((employees) => employees ?? []));
    }
    default:
      return of([]);
  }
}

function selectableJobs(
  { jobs, plans }: ObjectLists,
  filterType: string,
  filterObject: string,
): Observable<readonly Servicejob[]> {
  const isPlanned = PLANNED[filterType];
  // The value of the job list is not used, but its changes make the lookup run again. A plan whose
  // job is not found drops out.
  if (isPlanned)
    return combineLatest([plans.empJobMappings$, jobs.servicejobs$]).pipe(
      map(([mappings]) =>
        (mappings ?? []).filter(isPlanned).flatMap(({ jobid }) => jobs.getServiceJobById(jobid) ?? []),
      ),
    );
  if (filterType !== 'type') return jobs.servicejobs$;
  // "7, x" gives 7 and NaN: `Number` ignores the blank, and NaN equals no real id.
  const types = new Set(filterObject.split(',').map(Number));
  return jobs.servicejobs$.pipe(
    map((all) =>
      all.filter(({ servicejobtype }) => {
        const type = servicejobtype?.id.kezId;
        return type !== undefined && types.has(type);
      }),
    ),
  );
}
