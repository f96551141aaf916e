import { isTruthy, member, readOnly, withDatabagProperties } from './databag-properties';
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';

/** A class of branches. Its label is the member "name". */
export class BranchTyp extends withDatabagProperties({
  /** Marks privileged customers. */
  isVip: readOnly(member('isvip', isTruthy)),
}) {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public shortname?: string,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<BranchTyp> & { name?: string }, databag?: Databag): BranchTyp {
    return new BranchTyp(objectId(dto, 'kez/BranchTyp'), dto.name, dto.shortname).withDatabag(databag ?? dto);
  }
}
