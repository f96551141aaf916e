import type { JobSection, JobSectionLevel } from '../../_model/job-section';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { groupBy } from '../../_util/functions/group-by';
import { hasId } from '../data/id-index';

const collator = new Intl.Collator();

/** The sections of one job. The back end may send one without the sections above it. */
export class JobSectionTree {
  /** By level and the server id of the section above; the top level has none. */
  private readonly children: ReadonlyMap<string, JobSection[]>;
  private readonly byServerId: ReadonlyMap<number | undefined, JobSection>;

  constructor(sections: readonly JobSection[]) {
    const sorted = sections.map((section) => ({ section, name: section.name?.toLocaleLowerCase() ?? '' }));
    sorted.sort((a, b) => collator.compare(a.name, b.name));
    this.children = groupBy(
      sorted.map(({ section }) => section),
      ({ level, parentjobsection }) => keyOf(level, level === 'LEVEL_1' ? undefined : parentjobsection?.id),
    );
    this.byServerId = new Map(sections.map((section) => [section.id.kezId, section]));
  }

  find(id: KEZObjectId | undefined): JobSection | undefined {
    const section = id && this.byServerId.get(id.kezId);
    return section && hasId(section, id) ? section : undefined;
  }

  /** Sorted by name. */
  at(level: JobSectionLevel, parent?: JobSection): JobSection[] {
    return [...(this.children.get(keyOf(level, parent?.id)) ?? [])];
  }

  /** From the top down to the section, as far as the sections above it are known. */
  pathTo(section: JobSection): JobSection[] {
    const path = new Set<JobSection>();
    for (let next: JobSection | undefined = section; next && !path.has(next);) {
      path.add(next);
      next = this.find(next.parentjobsection?.id);
    }
    return [...path].sort((a, b) => collator.compare(a.level ?? '', b.level ?? ''));
  }
}

function keyOf(level: JobSectionLevel | undefined, parent: KEZObjectId | undefined): string {
  return `${level} ${parent?.kezId ?? ''}`;
}
