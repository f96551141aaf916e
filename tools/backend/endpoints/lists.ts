import type { Company } from '../data/company.ts';
import type { Call, Endpoint } from '../endpoint.ts';
import { json } from '../reply.ts';
import { idsOf } from '../values.ts';

/** A download in a single reply. */
export function whole(data: (company: Company, call: Call) => unknown): Endpoint {
  return { answer: (call, { company }) => json(data(company, call)) };
}

/** A download in pages, of which the later ones come from "syncnextpart". */
export function paged(list: (company: Company, call: Call) => readonly unknown[]): Endpoint {
  return { answer: (call, { company, pager }) => json(pager.first(list(company, call))) };
}

/** The records that belong to one of the jobs that the app says it has. */
export function ofJobs<T>(
  records: readonly T[],
  jobOf: (record: T) => number | undefined,
  sjoblist: unknown,
): T[] {
  const jobs = idsOf(sjoblist);
  return records.filter((record) => jobs.has(jobOf(record) ?? 0));
}
