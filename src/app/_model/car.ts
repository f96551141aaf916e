import { isTruthy, member, readOnly, referenceMember, withDatabagProperties } from './databag-properties';
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';

export enum MANAGEDDEVICE_STATUS {
  OK = 'SOK',
  WARNING = 'SWRN',
  ERROR = 'SERR',
}

/** A vehicle or trailer. */
export class Car extends withDatabagProperties({
  /** The telematics unit built into the car. */
  defaultManagedDevice: referenceMember('defaultmanageddevice', 'kez/ManagedDevice'),
  defaultManagedDeviceStatus: member<MANAGEDDEVICE_STATUS>('defaultmanageddevicestatus'),
  carType: referenceMember('cartype', 'kez/CarType'),
  /** The mileage. */
  actKm: member<number>('actkm'),
  /** The vehicle identification number. */
  fin: member<string>('fin'),
  tag: member<string>('tag'),
  isTrailer: readOnly(member('istrailer', isTruthy)),
}) {
  constructor(id: KEZObjectId, label: string | undefined, labelFormatSettings?: LabelFormatSettings) {
    super(id, label, labelFormatSettings ?? LABEL_ONLY);
  }

  static fromDto(
    dto: ServerRecordOf<Car>,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): Car {
    return new Car(objectId(dto, 'kez/Car'), dto.label, labelFormatSettings).withDatabag(databag ?? dto);
  }

  /** A car that reports its own position needs none recorded by the app. */
  get hasActiveManagedDevice(): boolean {
    const status = this.defaultManagedDeviceStatus;
    return Boolean(status) && status !== MANAGEDDEVICE_STATUS.ERROR;
  }
}
