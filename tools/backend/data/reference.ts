/** How a record names another one. */
export interface Reference {
  readonly id: number;
  readonly label: string;
}

/** What the app gets: the members that the back end works with are declared, others are only passed on. */
export interface SentRecord {
  readonly id: number;
  readonly [member: string]: unknown;
}

/** A record that can come from a device, with the device's token and the number it got there. */
export interface MadeRecord extends SentRecord {
  readonly entitycreateddevicetoken?: number;
  readonly entitycreatedlocaldeviceid?: number;
}

export function referenceTo({ id, label }: Reference): Reference {
  return { id, label };
}

/** The record with this id; a wrong id in the data shows at once. */
export function find<T extends Reference>(records: readonly T[], id: number): T {
  const record = records.find((candidate) => candidate.id === id);
  if (!record) throw new Error(`The data of the development back end name the unknown id ${id}`);
  return record;
}

export function reference(records: readonly Reference[], id: number): Reference {
  return referenceTo(find(records, id));
}
