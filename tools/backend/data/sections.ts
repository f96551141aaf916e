/*
 * Flattens the nested names of the sites into one list, in which a section names its job and,
 * below the top level, its parent. The walk goes depth first, so a parent stands before its parts.
 */
import { JOB, type Job } from './jobs.ts';
import { referenceTo, type Reference } from './reference.ts';

/** The parts of a building site, nested by their names: "Haus A" holds "Erdgeschoss". */
interface Site {
  readonly [name: string]: Site;
}

const SITES: Readonly<Record<number, Site>> = {
  [JOB.heating]: {
    'Haus A': { Erdgeschoss: { Technikraum: {}, Waschküche: {} }, Obergeschoss: { 'Wohnung 1.1': {} } },
    'Haus B': { Erdgeschoss: {} },
  },
  [JOB.bathrooms]: { 'Gebäude West': { 'Station 1': {}, 'Station 2': {} }, 'Gebäude Ost': {} },
};

const FIRST_ID = 601;

export interface JobSection extends Reference {
  readonly name: string;
  readonly extid: string;
  readonly level: string;
  readonly servicejob: Reference;
  readonly parentjobsection?: Reference;
}

export function createJobSections(jobs: readonly Job[]): JobSection[] {
  const sections: JobSection[] = [];
  const add = (job: Reference, site: Site, level: number, parent?: Reference) => {
    for (const [name, parts] of Object.entries(site)) {
      // Must be read before the push: the length so far numbers the sections across all jobs. The
      // first site starts at 601, its first part gets 602, so the order of jobs and names decides
      // the ids.
      const id = FIRST_ID + sections.length;
      const section = { id, label: name, name, extid: `S${id}`, level: `LEVEL_${level}`, servicejob: job };
      sections.push(parent ? { ...section, parentjobsection: parent } : section);
      add(job, parts, level + 1, { id, label: name });
    }
  };
  // A job without a site adds nothing.
  for (const job of jobs) add(referenceTo(job), SITES[job.id] ?? {}, 1);
  return sections;
}
