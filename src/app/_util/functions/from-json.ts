import type { KEZObjectId } from '../../_model/kez-object-id';
import { isDict, textMember } from './values';

/** For a text of an address, which anybody may have written: nothing when it is no JSON. */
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

function partOf(id: Record<string, unknown>, part: 'kezId' | 'secondaryId'): Partial<KEZObjectId> {
  const value = id[part];
  return typeof value === 'number' ? { [part]: value } : {};
}
