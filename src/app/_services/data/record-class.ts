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

/** @throws when the reply is not a list of records */
export function recordsFromServer<T extends KEZRecord>(
  recordClass: RecordClass<T>,
  reply: unknown,
  labelFormatSettings?: LabelFormatSettings,
): T[] {
  if (!isArray(reply)) throw new Error('The back end did not answer with a list');
  return reply.map((dto) => {
    if (!isDict(dto)) throw new Error('The back end sent a list with an entry that is no record');
    return recordClass.fromDto(dto, undefined, labelFormatSettings);
  });
}

/**
 * For records without a class of their own, which stay as they came.
 * @throws when the reply is not a list of records
 */
export function plainRecordsFromServer<T extends object>(reply: unknown): T[] {
  if (!isArray(reply) || !reply.every(isDict))
    throw new Error('The back end did not answer with a list of records');
  return reply as T[];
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
