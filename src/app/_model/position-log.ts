/*
 * Turns a server record of a car's position into an object with typed fields. `fromDto` converts
 * the two flags, passes everything to the constructor by position and then attaches the data bag.
 */
import { convertStringBool } from '../_util/functions/convert-string-bool';
import { Databag } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';

/**
 * These members differ from the class: the record calls the altitude `height`, and its flags need
 * converting before they are booleans.
 */
type PositionLogDto = Omit<ServerRecordOf<PositionLog>, 'altitude' | 'isdriving' | 'isignitionon'> & {
  height?: number;
  /** Booleans, also as text. */
  isdriving?: unknown;
  isignitionon?: unknown;
};

/** The last known position of a car. */
export class PositionLog extends KEZRecord {
  constructor(
    id: KEZObjectId,
    label: string | undefined,
    public latitude: number | undefined,
    public longitude: number | undefined,
    /** Epoch milliseconds. */
    public positionTstamp: number | undefined,
    public speed: number | undefined,
    /** Above sea level. */
    public altitude: number | undefined,
    public isDriving: boolean,
    public isIgnitionOn: boolean,
    /** The kind of satellite fix. */
    public fixType: unknown,
    /** The number of satellites used. */
    public numSat: number | undefined,
  ) {
    super(id, label);
  }

  static fromDto(dto: PositionLogDto, databag?: Databag): PositionLog {
    // The order must match the constructor. Neighbours such as latitude and longitude share a
    // type, so swapping them would still compile.
    return new PositionLog(
      objectId(dto, 'kez/PositionLog'),
      dto.label,
      dto.latitude,
      dto.longitude,
      dto.positiontstamp,
      dto.speed,
      dto.height,
      convertStringBool(dto.isdriving),
      convertStringBool(dto.isignitionon),
      dto.fixtype,
      dto.numsat,
    ).withDatabag(databag ?? dto);
  }
}
