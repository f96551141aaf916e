/*
 * Turns a server record of a process step into an object: `fromDto` passes id, label and both
 * names to the constructor by position, then attaches the data bag, by default the record itself.
 */
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';

/** A step of work that is reported with an amount. */
export class ProcessStep extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public name?: string,
    public shortname?: string,
  ) {
    super(id, label);
  }

  static fromDto(dto: ServerRecordOf<ProcessStep>, databag?: Databag): ProcessStep {
    return new ProcessStep(objectId(dto, 'kez/ProcessStep'), dto.label, dto.name, dto.shortname).withDatabag(
      databag ?? dto,
    );
  }
}
