/** Reset duty of a data service; also the token of the ordered list of all services that have it. */
export abstract class Resetable {
  abstract readonly serviceName: string;
  /** Discards what the device produced and the server has not confirmed. */
  abstract reset(): Promise<void>;
  /** Deletes everything the service stores on the device. */
  abstract clear(): Promise<void>;
}
