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
