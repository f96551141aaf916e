import { Databag, KEZObject } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { requiredReference } from './reference';

/** An installation at a branch on which work is done. */
export class Equipment extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public branch: KEZObject,
    public equipmentclass?: string,
    /** Where at the branch it is installed. */
    public installationsite?: string,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<Equipment>, databag?: Databag): Equipment {
    return new Equipment(
      objectId(dto, 'kez/Equipment'),
      dto.label,
      requiredReference(dto.branch, 'kez/Branch', `equipment ${dto.id}`),
      dto.equipmentclass,
      dto.installationsite,
    ).withDatabag(databag ?? dto);
  }
}
