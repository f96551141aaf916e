import type { KEZObjectId } from '../../_model/kez-object-id';
import { isDict } from './values';

/** For a text of an address, which anybody may have written: nothing when it is no JSON. */
export function fromJson(text: string | null | undefined): unknown {
  try {
    return text ? JSON.parse(text) : undefined;
  } catch {
    return undefined;
  }
}

/** The id that an address carries as JSON. */
export function idFromJson(text: string | null | undefined): KEZObjectId | undefined {
  const id = fromJson(text);
  return isDict(id) ? (id as unknown as KEZObjectId) : undefined;
}
