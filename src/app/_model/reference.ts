import { KEZObject } from './kez-object';

/** How a server record names another object. */
export interface ReferenceDto {
  id?: number | null | undefined;
  label?: string | null | undefined;
}

type MaybeReferenceDto = ReferenceDto | null | undefined;

/** Also built for a member without an id: a reader that needs the object tests the reference's `kezId`. */
export function reference(dto: MaybeReferenceDto, objRef: string): KEZObject | undefined {
  return dto ? referenceOrEmpty(dto, objRef) : undefined;
}

/** For records whose references always exist, with an empty id when they name nothing. */
export function referenceOrEmpty(dto: MaybeReferenceDto, objRef: string): KEZObject {
  return new KEZObject(dto?.id ?? undefined, undefined, dto?.label ?? '', objRef);
}

export function referenceWithId(dto: MaybeReferenceDto, objRef: string): KEZObject | undefined {
  return dto?.id ? reference(dto, objRef) : undefined;
}

/** @throws when the server left out a member that the record cannot do without */
export function requiredReference(dto: MaybeReferenceDto, objRef: string, owner: string): KEZObject {
  const built = reference(dto, objRef);
  if (!built) throw new Error(`The server's record of ${owner} lacks its reference to a ${objRef}`);
  return built;
}

/** Also to an object that only this device knows, which no record of the server can name. */
export function referenceTo({ id, label }: KEZObject): KEZObject {
  return new KEZObject(id.kezId, id.secondaryId, label, id.objRef);
}
