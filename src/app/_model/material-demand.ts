/*
 * Turns a server record of a demand into an object whose fields are all filled once, in the
 * constructor. `fromDto` calls that constructor and then attaches the data bag, so a bag with
 * other values does not change the fields.
 */
import type { Databag, KEZObject } from './kez-object';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { referenceOrEmpty } from './reference';

/**
 * Derived from the class: `demandStatus` there is `demandstatus` here. A field added to the class
 * therefore extends the record's type, but the constructor must still copy it.
 */
type MaterialDemandDto = ServerRecordOf<MaterialDemand>;

/** A request for material that a job needs. */
export class MaterialDemand extends KEZRecord {
  readonly servicejob: KEZObject;
  readonly demandStatus: string | undefined;
  readonly demandNumber: string | undefined;
  readonly assignedEmployee: KEZObject;
  readonly requestedByEmployee: KEZObject;
  readonly demandDate: number | undefined;
  readonly extId: string | undefined;

  private constructor(dto: MaterialDemandDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/MaterialDemand'), dto.label, labelFormatSettings ?? LABEL_ONLY);
    this.servicejob = referenceOrEmpty(dto.servicejob, 'kez/ServiceJob');
    this.demandStatus = dto.demandstatus;
    this.demandNumber = dto.demandnumber;
    this.assignedEmployee = referenceOrEmpty(dto.assignedemployee, 'kez/Employee');
    this.requestedByEmployee = referenceOrEmpty(dto.requestedbyemployee, 'kez/Employee');
    this.demandDate = dto.demanddate;
    this.extId = dto.extid;
  }

  static fromDto(
    dto: MaterialDemandDto,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): MaterialDemand {
    return new MaterialDemand(dto, labelFormatSettings).withDatabag(databag ?? dto);
  }
}
