import { isArray, isDict, toText } from '../../_util/functions/values';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { flaggedValue, PostProcessor, Submission } from './post-processor';

export type Row = Readonly<Record<string, unknown>>;

/** Base for fields whose value is a table: the request says of its rows how the device has booked them. */
export abstract class RowsPostProcessor implements PostProcessor {
  abstract readonly name: string;

  async postProcess(submission: Submission): Promise<RemoteActionDataValue[]> {
    const key = submission.formData[`${this.name}_key`];
    const rows = await this.book(rowsIn(flaggedValue(submission, this.name)), submission);
    return rows ? [{ key: toText(key), value: rows }] : [];
  }

  /** Gives the rows as they are sent, or nothing when they stay as they are. */
  protected abstract book(rows: readonly Row[], submission: Submission): Promise<readonly Row[] | undefined>;
}

export function rowsIn(value: unknown): Row[] {
  return isArray(value) ? value.map((row) => (isDict(row) ? row : {})) : [];
}
