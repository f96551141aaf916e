import type { Databag } from './kez-object';
import { KEZRecord, objectId, RecordIdentity } from './kez-record';

export type PinDto = RecordIdentity & {
  extfileid?: number;
  pintypeid?: number;
  locationx?: number;
  locationy?: number;
  page?: number;
  name?: string;
  description?: string;
  color?: string;
  entitycreatedtstamp?: number;
  createdby?: string;
  entitycreateddevicetoken?: number | string;
  entitycreatedlocaldeviceid?: number;
};

/** Marks a point on a page of a plan. */
export class Pin extends KEZRecord {
  /** The plan. */
  extFileId?: number;
  pinTypeId?: number;
  /** In points of the PDF page, whose origin is at the lower left. */
  locationX?: number;
  locationY?: number;
  /** Counted from 1. */
  page?: number;
  name?: string;
  description?: string;
  /** "#" and six hexadecimal digits. */
  color?: string;
  timestampCreated?: number;
  /** A user name. */
  createdBy?: string;
  createdOnDevice?: number | string;
  createdLocalId?: number;

  private constructor(dto: PinDto) {
    super(objectId(dto, 'kez/Pin'), dto.name);
    this.extFileId = dto.extfileid;
    this.pinTypeId = dto.pintypeid;
    this.locationX = dto.locationx;
    this.locationY = dto.locationy;
    this.page = dto.page;
    this.name = dto.name;
    this.description = dto.description;
    this.color = dto.color;
    this.timestampCreated = dto.entitycreatedtstamp;
    this.createdBy = dto.createdby;
    this.createdOnDevice = dto.entitycreateddevicetoken;
    this.createdLocalId = dto.entitycreatedlocaldeviceid;
  }

  static fromDto(dto: PinDto, databag?: Databag): Pin {
    return new Pin(dto).withDatabag(databag ?? dto);
  }
}
