import { convertStringBool } from '../_util/functions/convert-string-bool';
import { Databag, KEZObject } from './kez-object';
import { KEZRecord } from './kez-record';
import { reference, ReferenceDto } from './reference';

interface ReadOnlyProperty<T> {
  read(databag: Databag): T;
}

interface Property<T> extends ReadOnlyProperty<T> {
  write(databag: Databag, value: T): void;
}

/** The member as the server sent it or, with `read`, what that makes of it. */
export function member<T>(name: string): Property<T | undefined>;
export function member<T>(name: string, read: (stored: unknown) => T): Property<T>;
export function member(name: string, read = (stored: unknown) => stored ?? undefined): Property<unknown> {
  return {
    read: (databag) => read(databag[name]),
    write: (databag, value) => (databag[name] = value),
  };
}

/** For a `member` that is false unless it says true. */
export function isTrue(stored: unknown): boolean {
  return convertStringBool(stored);
}

/** For a `member` that is true unless it is absent, empty, 0 or false. */
export function isTruthy(stored: unknown): boolean {
  return convertStringBool(stored, Boolean(stored));
}

/**
 * A member {id, label} that names another object. With `referenceWithId` as `build`, one without an id names none.
 */
export function referenceMember(
  name: string,
  objRef: string,
  build = reference,
): Property<KEZObject | undefined> {
  const stored = (databag: Databag) => databag[name] as ReferenceDto | null | undefined;
  return {
    read: (databag) => build(stored(databag), objRef),
    write: (databag, value) =>
      (databag[name] = value && { ...stored(databag), id: value.getKezId(), label: value.label }),
  };
}

export function readOnly<T>(property: Property<T>): ReadOnlyProperty<T> {
  return { read: (databag) => property.read(databag) };
}

type Properties = Record<string, ReadOnlyProperty<unknown>>;
type Writable = Pick<Property<never>, 'write'>;
type ValueOf<P> = P extends ReadOnlyProperty<infer T> ? T : never;
type ValuesOf<P extends Properties> = {
  -readonly [K in keyof P as P[K] extends Writable ? K : never]: ValueOf<P[K]>;
} & {
  readonly [K in keyof P as P[K] extends Writable ? never : K]: ValueOf<P[K]>;
};

/**
 * The base class of a record with properties that are not stored in the object but in its data bag:
 *
 *   class Car extends withDatabagProperties({ actKm: member<number>('actkm') }) {}
 *
 * They are defined once for the class, so that building an object costs nothing for them.
 */
export function withDatabagProperties<P extends Properties>(
  properties: P,
): new (...args: ConstructorParameters<typeof KEZRecord>) => KEZRecord & ValuesOf<P> {
  class RecordWithProperties extends KEZRecord {}
  for (const [name, property] of Object.entries<ReadOnlyProperty<unknown> | Property<unknown>>(properties))
    Object.defineProperty(RecordWithProperties.prototype, name, {
      get(this: KEZRecord) {
        return property.read(this.databag ?? {});
      },
      set:
        'write' in property
          ? function (this: KEZRecord, value: unknown) {
              if (this.databag) property.write(this.databag, value);
            }
          : undefined,
    });
  return RecordWithProperties as new (
    ...args: ConstructorParameters<typeof KEZRecord>
  ) => KEZRecord & ValuesOf<P>;
}
