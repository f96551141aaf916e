/** The back end's capability level. Features ask for a minimum level. */
export enum APILevel {
  UNKNOWN = 0,
  APILEVEL = 1,
  PERIHPERALS = 2,
  REQUIREDUSERACTIONS = 3,
  CUSTOMTRANSLATIONS = 4,
  DEDICATED_JOBSECTIONS = 5,
  MATERIALDEMAND = 6,
}

const HIGHEST_LEVEL = Math.max(...Object.values(APILevel).map(Number).filter(Number.isFinite));

/**
 * The level that a reply names. A back end that names one which this app does not know is newer, so everything
 * is available; null stands for a back end that did not answer.
 */
export function convertToValidApiLevel(reply: unknown): APILevel {
  const level = typeof reply === 'object' && reply !== null ? NaN : Number(reply);
  return level in APILevel ? level : HIGHEST_LEVEL;
}
