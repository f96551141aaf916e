/** 0 and false count as set. */
export function isValueSet<T>(value: T): value is Exclude<T, undefined | null | ''> {
  return value !== undefined && value !== null && value !== '';
}

export function isValueNotSet(value: unknown): boolean {
  return !isValueSet(value);
}

export function isUndefinedOrNull(value: unknown): value is undefined | null {
  return value === undefined || value === null;
}

export function isDefinedAndNotNull<T>(value: T): value is NonNullable<T> {
  return value !== undefined && value !== null;
}

export function isString(value: unknown): value is string {
  return typeof value === 'string';
}

/** True for null too, and for lists; `isDict` tells a record from them. */
export function isObject(value: unknown): value is object | null {
  return typeof value === 'object';
}

export function isArray(value: unknown): value is unknown[] {
  return Array.isArray(value);
}

export function isDict(value: unknown): value is Record<string, unknown> {
  return isObject(value) && value !== null && !isArray(value);
}

/** The records of a list. Whatever is no list is an empty one. */
export function dictsIn(list: unknown): Record<string, unknown>[] {
  return isArray(list) ? list.filter(isDict) : [];
}

/** A member of whatever came from outside or was thrown, when it is a text. */
export function textMember(record: unknown, member: string): string | undefined {
  const value = isDict(record) ? record[member] : undefined;
  return isString(value) ? value : undefined;
}

/** The text that stands for a value in a label: a record shows its `label`, an absent value nothing. */
export function toText(value: unknown): string {
  if (isString(value)) return value;
  if (isArray(value)) return value.map(toText).join(',');
  if (isDict(value)) return toText(value['label']);
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
}
