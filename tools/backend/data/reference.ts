/** How a record names another one. */
export interface Reference {
  readonly id: number;
  readonly label: string;
}

export function referenceTo({ id, label }: Reference): Reference {
  return { id, label };
}

/** The reference to the record with this id; a wrong id in the data shows at once. */
export function reference(records: readonly Reference[], id: number): Reference {
  const record = records.find((candidate) => candidate.id === id);
  if (!record) throw new Error(`The data of the development back end name the unknown id ${id}`);
  return referenceTo(record);
}
