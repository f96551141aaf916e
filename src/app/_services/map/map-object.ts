import type { Marker } from 'leaflet';
import type { Branch } from '../../_model/branch';
import type { Car } from '../../_model/car';
import type { Servicejob } from '../../_model/servicejob';

export enum MapObjectType {
  USER = 0,
  CAR = 1,
  BRANCH = 2,
  JOB = 3,
}

/** How the coordinates of a job or branch came about. */
export enum MapPrecision {
  ADDRESS = 0,
  MANUAL = 1,
  UNKNOWN = 2,
}

/** What the user may correct the position of. */
export type PlacedObject = Branch | Servicejob;

export interface PlacedMapObject {
  readonly type: MapObjectType.BRANCH | MapObjectType.JOB;
  readonly text: string;
  readonly object: PlacedObject;
  readonly precision: MapPrecision;
  /** Absent without coordinates. */
  readonly marker?: Marker;
}

export interface CarMapObject {
  readonly type: MapObjectType.CAR;
  readonly text: string;
  readonly object: Car;
  readonly marker: Marker;
}

export type MapObject = PlacedMapObject | CarMapObject;

/** Both follow from two marks of the server, also where these contradict each other. */
export function precisionOf(object: PlacedObject): { precision: MapPrecision; className: string } {
  const { geodataismanual: isManual, geodataisaddresspreciseormanual: isPrecise } = object;
  if (!isPrecise)
    return {
      precision: isManual ? MapPrecision.MANUAL : MapPrecision.UNKNOWN,
      className: 'inprecisePosition',
    };
  return isManual
    ? { precision: MapPrecision.MANUAL, className: '' }
    : { precision: MapPrecision.ADDRESS, className: 'possiblyInprecisePosition' };
}
