import { toAmount } from '../_util/functions/to-amount';
import { member, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, ServerRecordOf } from './kez-record';

/** A kind of load carrier, such as a roll cage. */
export class CargoItemType extends withDatabagProperties({
  name: member<string>('name'),
  extId: member<string>('extid'),
  sortKey: member<string>('sortkey'),
  /** Of one carrier, like the sizes. */
  itemValue: member('itemvalue', toAmount),
  selfSpaceSquareMetres: member<number>('selfspacesquaremetres'),
  selfVolumeLitres: member<number>('selfvolumelitres'),
  selfWeightKilos: member<number>('selfweightkilos'),
}) {
  static fromDto(dto: ServerRecordOf<CargoItemType>, databag?: Databag): CargoItemType {
    return new CargoItemType(objectId(dto, 'kez/CargoItemType'), dto.label).withDatabag(databag ?? dto);
  }

  /** "50.00" */
  get itemValueFormated(): string | undefined {
    return this.itemValue?.toFixed(2);
  }
}
