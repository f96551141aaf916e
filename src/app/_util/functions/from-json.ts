import type { KEZObjectId } from '../../_model/kez-object-id';
import { dictsIn, isDict, textMember } from './values';

/** For a text that anybody may have written, such as an address or a code: nothing when it is no JSON. */
export function fromJson(text: string | null | undefined): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

/**
 * The id that an address carries as JSON.
 * @param objRef the type of the object, where the id itself does not name it
 */
export function idFromJson(text: string | null | undefined, objRef?: string): KEZObjectId | undefined {
  const id = fromJson(text);
  const type = textMember(id, 'objRef') ?? objRef;
  return isDict(id) && type
    ? { ...partOf(id, 'kezId'), ...partOf(id, 'secondaryId'), objRef: type }
    : undefined;
}

/**
 * The list of records that a page hands to the next one in the address. Whatever is no such list is empty; nobody checks the
 * members of its records.
 */
export function recordsFromJson<T extends object>(text: string | undefined): T[] {
  return dictsIn(fromJson(text)) as T[];
}

function partOf(id: Record<string, unknown>, part: 'kezId' | 'secondaryId'): Partial<KEZObjectId> {
  const value = id[part];
  return typeof value === 'number' ? { [part]: value } : {};
}
