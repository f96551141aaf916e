/**
 * The member of an object under a name that came from outside: a property, also one that a class computes, and never a
 * method or what every object has. A member without a value differs from a missing one, which gives nothing.
 */
export function dataMember(object: object, name: string): { value: unknown } | undefined {
  for (
    let owner: object | null = object;
    owner && owner !== Object.prototype;
    owner = Object.getPrototypeOf(owner) as object | null
  ) {
    const descriptor = Object.getOwnPropertyDescriptor(owner, name);
    if (!descriptor) continue;
    const value: unknown = Reflect.get(object, name);
    return typeof value === 'function' ? undefined : { value };
  }
  return undefined;
}
