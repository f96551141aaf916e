import type { RemoteActionDataValue } from './remote-action-data-value';

/** Where the user is or travels to when that is neither a job nor a branch. */
export enum PlaceType {
  NO_PLACE = 0,
  BRANCH = 1,
  EMP_HOME = 3,
  EMP_WORKPLACE = 4,
  PLACE_TEXT = 6,
  COMPANY = 7,
}

export function isPlaceTypeHomeLoc(placeType: PlaceType | undefined): boolean {
  return placeType === PlaceType.EMP_HOME;
}

export function isPlaceTypeWorkLoc(placeType: PlaceType | undefined): boolean {
  return placeType === PlaceType.EMP_WORKPLACE;
}

export function isPlaceTypeOtherLoc(placeType: PlaceType | undefined): boolean {
  return placeType === PlaceType.PLACE_TEXT;
}

export interface PlaceRecord {
  placeType?: PlaceType;
  /** Names a place of the type `PLACE_TEXT`. */
  otherText?: string;
}

/** Business trips begin and end at home and at the workplace. */
export function isBaseOfTrips(place: PlaceRecord | undefined): boolean {
  return isPlaceTypeHomeLoc(place?.placeType) || isPlaceTypeWorkLoc(place?.placeType);
}

export class Place implements PlaceRecord {
  placeType?: PlaceType;
  otherText?: string;

  constructor({ placeType, otherText }: PlaceRecord = {}) {
    this.placeType = placeType;
    this.otherText = otherText;
  }

  /** A translation key. */
  get title(): string {
    if (this.placeType === PlaceType.EMP_WORKPLACE) return 'PLACE.PLACETYPE.WORKPLACE.TITLE';
    return this.placeType === PlaceType.EMP_HOME
      ? 'PLACE.PLACETYPE.HOME.TITLE'
      : 'PLACE.PLACETYPE.OTHER.TITLE';
  }

  get icon(): string {
    if (this.placeType === PlaceType.EMP_WORKPLACE) return 'desktop';
    return this.placeType === PlaceType.EMP_HOME ? 'home' : 'flag';
  }

  /** The place as members of a request, in their order. */
  generateRemoteActionDataValues(): RemoteActionDataValue[] {
    const { placeType, otherText } = this;
    const isOther = isPlaceTypeOtherLoc(placeType);
    return [
      { key: 'pt_real', value: placeType },
      { key: 'pt', value: placeType },
      { key: 'isCompLoc', value: isPlaceTypeWorkLoc(placeType) },
      { key: 'isHomeLoc', value: isPlaceTypeHomeLoc(placeType) },
      { key: 'isOtherLoc', value: isOther },
      ...(isOther ? [{ key: 'destinationInfo', value: otherText || 'Sonstiges Ziel' }] : []),
    ];
  }
}
