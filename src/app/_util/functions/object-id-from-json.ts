import type { KEZObjectId } from '../../_model/kez-object-id';
import { isDict, textMember } from './values';

/** Reads the id that a page hands to the next one in the address. Whatever names no type of object is no id. */
export function objectIdFromJson(text: string | null | undefined): KEZObjectId | undefined {
  try {
    const id: unknown = JSON.parse(text ?? 'null');
    const objRef = textMember(id, 'objRef');
    if (!objRef || !isDict(id)) return undefined;
    return { ...partOf(id, 'kezId'), ...partOf(id, 'secondaryId'), objRef };
  } catch {
    return undefined;
  }
}

function partOf(id: Record<string, unknown>, part: 'kezId' | 'secondaryId'): Partial<KEZObjectId> {
  const value = id[part];
  return typeof value === 'number' ? { [part]: value } : {};
}
