import type { KEZObjectId } from '../../_model/kez-object-id';
import { findNumbered } from './find-numbered';
import { deriveObjRefFromKey } from './obj-ref-from-key';
import { isDict, isString, isValueSet, toText } from './values';

/** A data-bag key that begins so holds a key of the app's own texts. */
export const translateKeyPrefix = 'translatekey';

/** What a label needs to know of a server object. */
export interface LabelObject {
  readonly id: KEZObjectId;
  readonly label: string;
  getValueFromObject(key: string): unknown;
  getValueFromDatabag(key: string): unknown;
}

export interface ObjectResolver {
  /** The loaded object, or undefined when it is not on the device. */
  getObject(id: KEZObjectId): LabelObject | undefined;
  readonly translate: { instant(key: string): unknown };
  /** Translates texts that the server defined. */
  readonly nlsPipe: {
    transform(label: unknown, kezId: number | undefined, objRef: string): string | undefined;
  };
}

/**
 * Server objects are not built by injection, so they find the resolver here. The root component puts the real
 * one in its place before any screen is shown; until then labels are rendered without translations.
 */
export let objectResolver: ObjectResolver = {
  getObject: () => undefined,
  translate: { instant: () => '' },
  nlsPipe: { transform: (label) => toText(label) },
};

export function setObjectResolver(resolver: ObjectResolver): void {
  objectResolver = resolver;
}

/**
 * Renders a format such as "{0} {1}%, {2}" over the keys of an object. What follows the "%" is shown only when
 * one of its placeholders received a value.
 */
export function formatLabelString(
  format: string,
  keys: readonly string[],
  object: LabelObject,
  resolver: ObjectResolver,
  replaceEmptyString = true,
): string {
  let [required = '', optional = ''] = format.split('%');
  let hasOptionalData = false;
  keys.forEach((key, index) => {
    const inRequired = required.includes(`{${index}}`);
    if (!inRequired && !optional.includes(`{${index}}`)) return;
    const value = readText(key, object, resolver);
    if (inRequired) {
      required = replaceFormatPlaceholder(required, index, value);
    } else {
      optional = replaceFormatPlaceholder(optional, index, value);
      hasOptionalData ||= value !== '';
    }
  });
  const text = hasOptionalData ? required + optional : required;
  return text === '' && replaceEmptyString
    ? toText(resolver.translate.instant('KEZOBJECT.LABELS.EMPTY'))
    : text;
}

export function replaceFormatPlaceholder(text: string, index: number, value: unknown): string {
  // A function, because "$&" and the like in a plain replacement text would be expanded.
  return text.replace(`{${index}}`, () => toText(value));
}

function readText(key: string, object: LabelObject, resolver: ObjectResolver): string {
  const { value, lastPart } = key.includes('.')
    ? walk(key.split('.'), object, resolver)
    : { value: readTranslated(key, object, resolver), lastPart: key };
  if (isLabelObject(value))
    return resolver.nlsPipe.transform(value.label, value.id.kezId, value.id.objRef) ?? '';
  if (!isDict(value) && lastPart.startsWith(translateKeyPrefix))
    return isValueSet(value) ? toText(resolver.translate.instant(toText(value))) : '';
  return toText(value);
}

function readTranslated(key: string, object: LabelObject, resolver: ObjectResolver): unknown {
  const value = object.getValueFromObject(key);
  return isString(value) ? resolver.nlsPipe.transform(value, object.id.kezId, object.id.objRef) : value;
}

/** Follows the references in the data bags ("customerbranch.name") until a part holds no reference. */
function walk(
  parts: string[],
  start: LabelObject,
  resolver: ObjectResolver,
): { value: unknown; lastPart: string } {
  let current: LabelObject | undefined = start;
  let lastPart = '';
  for (const part of parts) {
    lastPart = part;
    const reference: unknown = current?.getValueFromDatabag(part);
    if (!isDict(reference) || !isValueSet(reference['id']))
      return { value: current?.getValueFromObject(part), lastPart };
    const id: number = Number(reference['id']);
    const objRef = deriveObjRefFromKey(part);
    current = findNumbered(id, objRef, (each) => resolver.getObject(each));
  }
  return { value: current, lastPart };
}

export function isLabelObject(value: unknown): value is LabelObject {
  return isDict(value) && typeof value['getValueFromObject'] === 'function' && isDict(value['id']);
}
