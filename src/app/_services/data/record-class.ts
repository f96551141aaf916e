import type { Databag } from '../../_model/kez-object';
import type { KEZRecord } from '../../_model/kez-record';
import type { LabelFormatSettings } from '../../_model/label-format-settings';
import { isArray, isDict, isValueSet } from '../../_util/functions/values';

/** A class of server objects, such as `Branch`. */
export interface RecordClass<T extends KEZRecord> {
  /**
   * A property, not a method: the compiler then refuses a class whose parameters stand in another order, such as one
   * that takes the device's own values as well. Such a class is wrapped.
   */
  readonly fromDto: (dto: Databag, databag?: Databag, labelFormatSettings?: LabelFormatSettings) => T;
}

/** Is told of an element of a list that cannot be read. */
export type OnBroken = (element: unknown, reason: unknown) => void;

const refuse: OnBroken = (_, reason) => {
  throw reason;
};

/**
 * @param onBroken leaves out what cannot be read; without it the whole list cannot be
 * @throws when the reply is not a list
 */
export function recordsFromServer<T extends KEZRecord>(
  recordClass: RecordClass<T>,
  reply: unknown,
  labelFormatSettings?: LabelFormatSettings,
  onBroken = refuse,
): T[] {
  return plainRecordsFromServer<Databag>(reply, onBroken).flatMap((dto) => {
    try {
      return recordClass.fromDto(dto, undefined, labelFormatSettings);
    } catch (error) {
      onBroken(dto, error);
      return [];
    }
  });
}

/** Like `recordsFromServer`, for records without a class of their own, which stay as they came. */
export function plainRecordsFromServer<T extends object>(reply: unknown, onBroken = refuse): T[] {
  if (!isArray(reply)) throw new Error('The back end did not answer with a list');
  return reply.filter((element): element is T => {
    if (!isDict(element)) onBroken(element, new Error('The list has an entry that is no record'));
    return isDict(element);
  });
}

/**
 * For a menu or the like, which a server need not define: an empty reply is none.
 * @throws when the reply is anything else but a record, such as one that was cut off
 */
export function definitionFromServer(reply: unknown): Databag | undefined {
  if (!isValueSet(reply)) return undefined;
  if (!isDict(reply)) throw new Error('The back end did not answer with a record');
  return reply;
}
