/*
 * Translates the number of a job source into the name of the endpoint that serves it. The enum
 * gives the numbers, the table the names, and the function joins them for a raw parameter value.
 */
import { isValueSet } from '../_util/functions/values';

/** Which jobs the job download asks for; the parameter "kezmc.mode.jobsource" holds the number. */
export enum JobSource {
  /**
   * The numbers arrive from outside as parameter values, so renumbering a member would select
   * another endpoint.
   */
  syncNoTourJobs = 0,
  syncQuickPlannedJobsWithBranches = 1,
  syncTeamPlannedJobsWithBranches = 2,
  syncAllOpenJobs = 3,
  syncTourJobsWithBranches = 4,
  syncNoTourJobsWithBranches = 5,
  syncDailyTourJobsWithBranches = 6,
  syncOpenTourJobsWithBranches = 7,
  syncConstantJobsWithTourJobsWithBranches = 8,
  syncTodaysTours = 9,
  syncActiveTours = 10,
  syncToursInTimeFrame = 11,
}

/**
 * The `Record` type demands an entry for each source. Names cannot be derived by lower-casing the
 * member: `syncToursInTimeFrame` maps to `synctourstimelimited`.
 */
const ENDPOINTS: Record<JobSource, string> = {
  [JobSource.syncNoTourJobs]: 'syncnotourjobs',
  [JobSource.syncQuickPlannedJobsWithBranches]: 'syncquickplannedjobswithbranches',
  [JobSource.syncTeamPlannedJobsWithBranches]: 'syncteamplannedjobswithbranches',
  [JobSource.syncAllOpenJobs]: 'syncallopenjobs',
  [JobSource.syncTourJobsWithBranches]: 'synctourjobswithbranches',
  [JobSource.syncNoTourJobsWithBranches]: 'syncnotourjobswithbranches',
  [JobSource.syncDailyTourJobsWithBranches]: 'syncdailytourjobswithbranches',
  [JobSource.syncOpenTourJobsWithBranches]: 'syncopentourjobswithbranches',
  [JobSource.syncConstantJobsWithTourJobsWithBranches]: 'syncconstantjobswithtourjobswithbranches',
  [JobSource.syncTodaysTours]: 'synctodaystours',
  [JobSource.syncActiveTours]: 'syncactivetours',
  [JobSource.syncToursInTimeFrame]: 'synctourstimelimited',
};

/** Takes the parameter's value as it came: a number or its decimal text. */
export function getEndpointForJobSource(source: unknown): string | undefined {
  // Widened so that an unknown number, such as 99, gives undefined.
  const endpoints: Partial<Record<number, string>> = ENDPOINTS;
  // `Number(null)` is 0, itself a valid source, hence the check before converting.
  return isValueSet(source) ? endpoints[Number(source)] : undefined;
}
