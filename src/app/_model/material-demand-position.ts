/*
 * Turns a server record of a demand's position into an object with readable field names. `fromDto`
 * is the way in: it runs the private constructor, which copies the record's members and builds the
 * three references, and then attaches the data bag. The pallet comment is not copied but read from
 * the bag, unlike the other delivery details.
 */
import { member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import { objectId, RecordIdentity } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { ReferenceDto, referenceOrEmpty } from './reference';

type MaterialDemandPositionDto = RecordIdentity & {
  materialdemand?: ReferenceDto | undefined;
  materialdelivery?: ReferenceDto | undefined;
  material?: ReferenceDto | undefined;
  materialdescription?: string | undefined;
  posstatus?: string | undefined;
  comment?: string | undefined;
  amount?: number | undefined;
  drawingparttnbr?: string | undefined;
  dlvinfopalletnbr?: string | undefined;
  dlvinfoloadingorder?: string | undefined;
  dlvinfocomment?: string | undefined;
};

/** One material of a demand. */
export class MaterialDemandPosition extends withDatabagProperties({
  deliveryInfoPalletComment: readOnly(member<string>('dlvinfopalletcomment')),
}) {
  /**
   * By its type a reference is present even when the record has none, so check its id and not the
   * field itself.
   */
  readonly materialDemand: KEZObject;
  /** What brings the material; has no id until that is planned. */
  readonly materialDelivery: KEZObject;
  readonly material: KEZObject;
  readonly materialDescription: string | undefined;
  readonly posStatus: string | undefined;
  readonly comment: string | undefined;
  readonly amount: number | undefined;
  readonly drawingPartNumber: string | undefined;
  readonly deliveryInfoPalletNumber: string | undefined;
  readonly deliveryInfoLoadingOrder: string | undefined;
  readonly deliveryInfoComment: string | undefined;

  private constructor(dto: MaterialDemandPositionDto, labelFormatSettings: LabelFormatSettings | undefined) {
    super(objectId(dto, 'kez/MaterialDemandPosition'), dto.label, labelFormatSettings ?? LABEL_ONLY);
    this.materialDemand = referenceOrEmpty(dto.materialdemand, 'kez/MaterialDemand');
    this.materialDelivery = referenceOrEmpty(dto.materialdelivery, 'kez/MaterialDelivery');
    this.material = referenceOrEmpty(dto.material, 'kez/Material');
    this.materialDescription = dto.materialdescription;
    this.posStatus = dto.posstatus;
    this.comment = dto.comment;
    this.amount = dto.amount;
    // The record's key has a double t; with any other spelling the field would stay undefined.
    this.drawingPartNumber = dto.drawingparttnbr;
    this.deliveryInfoPalletNumber = dto.dlvinfopalletnbr;
    this.deliveryInfoLoadingOrder = dto.dlvinfoloadingorder;
    this.deliveryInfoComment = dto.dlvinfocomment;
  }

  static fromDto(
    dto: MaterialDemandPositionDto,
    databag?: Databag,
    labelFormatSettings?: LabelFormatSettings,
  ): MaterialDemandPosition {
    // If a bag is passed, `deliveryInfoPalletComment` comes from it while the other fields still
    // come from `dto`. Otherwise the record serves as both.
    return new MaterialDemandPosition(dto, labelFormatSettings).withDatabag(databag ?? dto);
  }
}
