import { Databag, KEZObject } from './kez-object';
import { KEZObjectId } from './kez-object-id';
import { LabelFormatSettings } from './label-format-settings';
import { ReferenceDto } from './reference';

/**
 * Base of the record classes. Each is built by its static `fromDto`, from a record of the server or from a
 * stored row put into the same shape.
 */
export class KEZRecord extends KEZObject {
  constructor(id: KEZObjectId, label: string | undefined, labelFormatSettings?: LabelFormatSettings) {
    super(id.kezId, id.secondaryId, label ?? '', id.objRef, labelFormatSettings);
    this.id = id;
  }

  withDatabag(databag: Databag): this {
    this.databag = databag;
    return this;
  }

  /** For a change that may still be taken back: the lists show the old one until the new one is stored. */
  copy(): this {
    const copy = Object.assign(Object.create(Object.getPrototypeOf(this) as object) as this, this);
    copy.databag = this.databag && { ...this.databag };
    return copy;
  }
}

export type RecordIdentity = {
  id?: number | null | undefined;
  secondaryid?: number | null | undefined;
  label?: string | undefined;
};

/**
 * The server's record of a class: the properties that the class adds, under their lower-case names, a reference
 * as {id, label}. Members that no property stands for travel along and stay in the data bag.
 */
export type ServerRecordOf<T extends KEZRecord> = RecordIdentity & {
  [
    K in keyof Omit<T, keyof KEZRecord> as T[K] extends (...args: never[]) => unknown
      ? never
      : Lowercase<K & string>
  ]?: T[K] extends KEZObject | undefined ? ReferenceDto | undefined : T[K];
};

/** Lookups compare ids strictly, with absent equal to absent; a null of the server must not get among them. */
export function objectId(dto: RecordIdentity, objRef: string): KEZObjectId {
  return { kezId: dto.id ?? undefined, secondaryId: dto.secondaryid ?? undefined, objRef };
}
