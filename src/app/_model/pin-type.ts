import { toText } from '../_util/functions/values';
import { member, readOnly, withDatabagProperties } from './databag-properties';
import type { Databag } from './kez-object';
import { objectId, RecordIdentity } from './kez-record';

/** Which point of the marker lies on the place that it marks. */
export enum PinTypeAnchor {
  TOP_LEFT = 'TOP_LEFT',
  TOP_CENTER = 'TOP_CENTER',
  TOP_RIGHT = 'TOP_RIGHT',
  CENTER_LEFT = 'CENTER_LEFT',
  CENTER_CENTER = 'CENTER_CENTER',
  CENTER_RIGHT = 'CENTER_RIGHT',
  BOTTOM_LEFT = 'BOTTOM_LEFT',
  BOTTOM_CENTER = 'BOTTOM_CENTER',
  BOTTOM_RIGHT = 'BOTTOM_RIGHT',
}

const DEFAULT_SIZE = 32;
const DEFAULT_COLOR = '#000000';

const anchor = (stored: unknown): PinTypeAnchor | undefined =>
  Object.values(PinTypeAnchor).find((known) => known === (stored ?? PinTypeAnchor.CENTER_CENTER));

export type PinTypeDto = RecordIdentity & { name?: string; description?: string; icon?: string };

/** How the pins of a kind are drawn. */
export class PinType extends withDatabagProperties({
  pinSize: readOnly(member('pinsize', (stored) => Number(stored ?? DEFAULT_SIZE))),
  /** None when the server names one that the app does not know. */
  pinAnchor: readOnly(member('anchor', anchor)),
  /** A new pin begins with it. */
  defaultColor: readOnly(member('defaultcolor', (stored) => toText(stored ?? DEFAULT_COLOR))),
}) {
  name?: string;
  description?: string;
  /** Its name in the icon font. */
  icon?: string;

  static fromDto(dto: PinTypeDto, databag?: Databag): PinType {
    const type = new PinType(objectId(dto, 'kez/PinType'), dto.name);
    type.name = dto.name;
    type.description = dto.description;
    type.icon = dto.icon;
    return type.withDatabag(databag ?? dto);
  }
}
