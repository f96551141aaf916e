import type { KEZObjectId } from '../../_model/kez-object-id';

/** For a number of which nobody says whether the server or this device gave it. The server's goes first. */
export function findNumbered<T>(
  id: number | undefined,
  objRef: string,
  find: (id: KEZObjectId) => T | undefined,
): T | undefined {
  return find({ kezId: id, objRef }) ?? find({ secondaryId: id, objRef });
}
