/*
 * Copies form values without the references to binary files that the device no longer has. A first
 * pass collects the lost texts at any depth, a second rebuilds the values without them, so the
 * argument itself stays unchanged.
 */
import { BINARYFILE_PREFIX, fileReference } from '../../_model/file-reference';
import { isArray, isDict, isString } from '../../_util/functions/values';
import type { FileManagerService } from '../file-manager/file-manager.service';
import type { Values } from '../form-engine/controls/control-node';

/** What was entered into another form, without its photos that are gone since the server has them. */
export async function withoutLostPhotos(
  files: Pick<FileManagerService, 'dataFileExists'>,
  values: Values,
): Promise<Values> {
  const lost = new Set<unknown>();
  for (const text of textsIn(values)) {
    const file = fileReference(text);
    // Other texts are kept without a look at the storage.
    if (file?.prefix === BINARYFILE_PREFIX && !(await files.dataFileExists(file.path))) lost.add(text);
  }
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, without(lost, value)]));
}

function textsIn(value: unknown): string[] {
  if (isString(value)) return [value];
  return isArray(value) || isDict(value) ? Object.values(value).flatMap(textsIn) : [];
}

/** A list gets shorter, any other place empty. */
function without(lost: ReadonlySet<unknown>, value: unknown): unknown {
  // Filtering before the recursion makes `['a', lost]` into `['a']`, not `['a', null]`.
  if (isArray(value)) return value.filter((each) => !lost.has(each)).map((each) => without(lost, each));
  if (!isDict(value)) return lost.has(value) ? null : value;
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, without(lost, each)]));
}
