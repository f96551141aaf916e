import { addDays, isWeekend, startOfDay } from 'date-fns';
import type { EmpJobMapping } from '../../_model/emp-job-mapping';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';
import { compareCodes } from '../../_util/functions/compare-codes';
import { groupBy } from '../../_util/functions/group-by';
import { toText } from '../../_util/functions/values';

export interface PlannedJob {
  job: Servicejob;
  mapping: EmpJobMapping;
  start: number;
}

/** A day, or a stretch of working days on which nothing is planned. */
export interface PreviewDay {
  first: number;
  /** Of a stretch of more than one day. */
  last?: number | undefined;
  planned: PlannedJob[];
}

/** What is planned for jobs on the device, in the order of the work. */
export function plannedJobs(
  mappings: readonly EmpJobMapping[],
  getJob: (id: KEZObjectId) => Servicejob | undefined,
  earliest: number,
): PlannedJob[] {
  return mappings
    .flatMap((mapping) => {
      const job = getJob(mapping.jobid);
      const start = mapping.plannedfromts;
      return job && !job.ispermanentjob && start && start >= earliest ? { job, mapping, start } : [];
    })
    .sort(
      (a, b) => a.start - b.start || compareCodes(toText(a.mapping.sortvalue), toText(b.mapping.sortvalue)),
    );
}

/** From today, or the first planned day before it, to the last planned day. Weekends without work are left out. */
export function previewDays(planned: readonly PlannedJob[], now: number): PreviewDay[] {
  const byDay = groupBy(planned, ({ start }) => startOfDay(start).getTime());
  let next = startOfDay(Math.min(now, ...byDay.keys())).getTime();
  return [...byDay].flatMap(([day, jobs]) => {
    const free: number[] = [];
    for (; next < day; next = followingDay(next)) if (!isWeekend(next)) free.push(next);
    next = followingDay(day);
    const [first] = free;
    const gap = first && { first, last: free.length > 1 ? free.at(-1) : undefined, planned: [] };
    return [...(gap ? [gap] : []), { first: day, planned: jobs }];
  });
}

export type CrewPart = 'MEMBER' | 'BORROWED' | 'LENT';

/** Who works on a day, each once in a part, the leader of a job before the others. */
export function crewParts<T>(
  planned: readonly PlannedJob[],
  find: (employeeId: number) => T,
  isSplit: boolean,
): [CrewPart, T[]][] {
  const parts: Record<CrewPart, Set<T>> = { MEMBER: new Set(), BORROWED: new Set(), LENT: new Set() };
  for (const { mapping } of planned) {
    const { empids, leader, borrowedEmps, lentEmps } = mapping;
    const partOf = (id: number): CrewPart => {
      if (isSplit && borrowedEmps.includes(id)) return 'BORROWED';
      return isSplit && lentEmps.includes(id) ? 'LENT' : 'MEMBER';
    };
    const leaderFirst = [...empids].sort((a, b) => Number(b === leader) - Number(a === leader));
    for (const id of leaderFirst) parts[partOf(id)].add(find(id));
  }
  return (['MEMBER', 'BORROWED', 'LENT'] as const).flatMap((part) =>
    parts[part].size ? [[part, [...parts[part]]]] : [],
  );
}

/**
 * Whether the forms that a job asks for are finished; nothing for a job that asks for none.
 * @param isFinished asked once for each form, gives nothing for one that is not on the device
 */
export async function hasRequiredForms(
  { requiredDynFormIds: all, requiredAtLeastOneDynFormIds: oneOf }: Servicejob,
  isFinished: (formId: number) => Promise<boolean | undefined>,
): Promise<boolean | undefined> {
  if (!all.length && !oneOf.length) return undefined;
  const ids = [...new Set([...all, ...oneOf])];
  const states = new Map(await Promise.all(ids.map(async (id) => [id, await isFinished(id)] as const)));
  return all.every((id) => states.get(id) !== false) && (!oneOf.length || oneOf.some((id) => states.get(id)));
}

/** Not before the day has begun: where clocks change at midnight it begins at one. */
function followingDay(day: number): number {
  return startOfDay(addDays(day, 1)).getTime();
}
