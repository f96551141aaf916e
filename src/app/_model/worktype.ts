import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';

/** The code of the work type for times lost to bad weather. */
export const SYSCODE_DEFAULT_BAD_WEATHER = 'ADVERSEWEATHER';

/** A kind of working time or activity that a time booking carries. */
export class Worktype extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    /** "COMMON" marks the default work type, "CLIENT" the default one at a customer. */
    public syscode?: string,
    /** Offered in the wizard when no list of short names is configured there. */
    public iskezappenabled?: boolean,
    /** Offered by the select fields of forms. */
    public isteamplanningenabled?: boolean,
    public productive?: boolean,
    public absenttime?: boolean,
    public shortname?: string,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<Worktype>, databag?: Databag): Worktype {
    return new Worktype(
      objectId(dto, 'kez/WorkType'),
      dto.label,
      dto.syscode,
      dto.iskezappenabled,
      dto.isteamplanningenabled,
      dto.productive,
      dto.absenttime,
      dto.shortname,
    ).withDatabag(databag ?? dto);
  }
}
