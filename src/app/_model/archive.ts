import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';

/** A photo archive under which photo documentation is filed. */
export class Archive extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public maxPhotoSize?: unknown,
    public restrictToObjRef?: unknown,
    public onlyTransmitviaWlan?: unknown,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<Archive>, databag?: Databag): Archive {
    return new Archive(
      objectId(dto, 'kez/Archive'),
      dto.label,
      dto.maxphotosize,
      dto.restricttoobjref,
      dto.onlytransmitviawlan,
    ).withDatabag(databag ?? dto);
  }
}
