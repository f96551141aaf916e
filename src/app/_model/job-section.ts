import { referenceMember, member, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';
import { referenceWithId, requiredReference } from './reference';

/** From the top down, which is also how they sort as texts. */
export const JOB_SECTION_LEVELS = ['LEVEL_1', 'LEVEL_2', 'LEVEL_3', 'LEVEL_4'] as const;

export type JobSectionLevel = (typeof JOB_SECTION_LEVELS)[number];

/** A part of a job, in a tree of up to four levels. */
export class JobSection extends withDatabagProperties({
  servicejob: referenceMember('servicejob', 'kez/ServiceJob', referenceWithId),
  /** None at the top level. */
  parentjobsection: referenceMember('parentjobsection', 'kez/JobSection', referenceWithId),
  name: member<string>('name'),
  extid: member<string>('extid'),
  level: member<JobSectionLevel>('level'),
}) {
  static fromDto(dto: ServerRecordOf<JobSection>, databag?: Databag): JobSection {
    requiredReference(dto.servicejob, 'kez/ServiceJob', `job section ${dto.id}`);
    return new JobSection(objectId(dto, 'kez/JobSection'), dto.label).withDatabag(databag ?? dto);
  }
}
