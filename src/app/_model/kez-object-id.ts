export interface KEZObjectId {
  /** The server's id; absent or 0 while the object exists only on this device. */
  kezId?: number | undefined;
  /** The row id of an object created on this device; absent for one that came from the server. */
  secondaryId?: number | undefined;
  /** "kez/" and the type name, such as "kez/ServiceJob". */
  objRef: string;
}
