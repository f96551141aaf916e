/*
 * Describes a kind of activity by label, name and comment, and builds it from a server record.
 */
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';

/** What was done on a job. */
export class ActivityType extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public name?: string,
    public comment?: string,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<ActivityType>, databag?: Databag): ActivityType {
    // Without a databag of its own, the record itself serves as one.
    return new ActivityType(objectId(dto, 'kez/ActivityType'), dto.label, dto.name, dto.comment).withDatabag(
      databag ?? dto,
    );
  }
}
