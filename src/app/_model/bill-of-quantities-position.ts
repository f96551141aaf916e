import type { Databag, KEZObject } from './kez-object';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { reference, ReferenceDto } from './reference';

/** One piece of work in a bill of quantities. */
export class BillOfQuantitiesPosition extends KEZRecord {
  /** The four codes that group positions, from the widest. */
  hg?: string | undefined;
  og?: string | undefined;
  lg?: string | undefined;
  ulg?: string | undefined;
  /** The position's number. */
  boqPosNr?: string | undefined;
  basKey?: string | undefined;
  shortName?: string | undefined;
  amount?: number | undefined;
  unit?: string | undefined;
  billOfQuantity?: KEZObject | undefined;

  static fromDto(
    dto: Omit<ServerRecordOf<BillOfQuantitiesPosition>, 'billofquantity'> & {
      billofquantities?: ReferenceDto | undefined;
    },
    databag?: Databag,
  ): BillOfQuantitiesPosition {
    const position = new BillOfQuantitiesPosition(objectId(dto, 'kez/BillOfQuantitiesPosition'), dto.label);
    position.hg = dto.hg;
    position.og = dto.og;
    position.lg = dto.lg;
    position.ulg = dto.ulg;
    position.boqPosNr = dto.boqposnr;
    position.basKey = dto.baskey;
    position.shortName = dto.shortname;
    position.amount = dto.amount;
    position.unit = dto.unit;
    position.billOfQuantity = reference(dto.billofquantities, 'kez/BillOfQuantities');
    return position.withDatabag(databag ?? dto);
  }
}
