/*
 * Turns a server record of a delivery into an object for display. `fromDto` runs the private
 * constructor, which copies the car, description and date, and then attaches the data bag. The
 * members declared in the extends clause come from that bag instead, and the preliminary getters
 * all follow one of them, so prefix, colour and icon agree.
 */
import { format } from 'date-fns';
import { isTruthy, member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import { objectId, RecordIdentity } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { ReferenceDto, referenceOrEmpty } from './reference';

type MaterialDeliveryDto = RecordIdentity & {
  car?: ReferenceDto | undefined;
  description?: string | undefined;
  deliverydate?: number | undefined;
};

/** Brings the material of demands with a vehicle on a day. */
export class MaterialDelivery extends withDatabagProperties({
  isPreliminaryDeliveryDate: readOnly(member('ispreliminarydeliverydate', isTruthy)),
  deliveryDateCode: readOnly(member<string>('deliverydatecode')),
  deliveryDateInfo: readOnly(member<string>('deliverydateinfo')),
}) {
  readonly car: KEZObject;
  readonly description: string | undefined;
  readonly deliverydate: number | undefined;

  private constructor(dto: MaterialDeliveryDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/MaterialDelivery'), dto.label, labelFormatSettings ?? LABEL_ONLY);
    this.car = referenceOrEmpty(dto.car, 'kez/Car');
    this.description = dto.description;
    // A null becomes undefined here, because `deliveryDateFormated` tests for undefined alone and
    // would pass a null on to `format`.
    this.deliverydate = dto.deliverydate ?? undefined;
  }

  static fromDto(
    dto: MaterialDeliveryDto,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): MaterialDelivery {
    return new MaterialDelivery(dto, labelFormatSettings).withDatabag(databag ?? dto);
  }

  /** "05.03.2024" */
  get deliveryDateFormated(): string | undefined {
    // Formats in the device's time zone, so a time near midnight can show a different day
    // elsewhere. 0 counts as a date.
    return this.deliverydate === undefined ? undefined : format(this.deliverydate, 'dd.MM.yyyy');
  }

  get preliminaryPrefix(): string {
    return this.isPreliminaryDeliveryDate ? '*' : '';
  }

  get preliminaryColorCode(): string {
    return this.isPreliminaryDeliveryDate ? 'warning' : 'success';
  }

  get preliminaryIcon(): string {
    return this.isPreliminaryDeliveryDate ? 'calendar-xmark' : 'calendar-check';
  }
}
