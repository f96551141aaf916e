import { pairRows } from '../../_util/functions/pair-rows';
import { addAmounts, toAmount } from '../../_util/functions/to-amount';
import { isArray, isDict, toText } from '../../_util/functions/values';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { flaggedValue, PostProcessor, Submission } from './post-processor';

export type Row = Readonly<Record<string, unknown>>;

/** A row as it is sent now, and as it was booked when the form was last submitted. One that is new or gone lacks a side. */
export interface RowChange {
  readonly row: Row | undefined;
  readonly former: Row | undefined;
}

/**
 * Base for fields whose value is a table. A form that is changed after its submission books only what differs, row by row.
 * The request and the stored form say of the rows how the device has booked them.
 */
export abstract class RowsPostProcessor implements PostProcessor {
  abstract readonly name: string;
  /** The columns by which a row is found again, the surest first. */
  protected abstract readonly keys: readonly string[];

  async postProcess(submission: Submission): Promise<RemoteActionDataValue[]> {
    const { formData, before } = submission;
    const rows = this.rowsOf(flaggedValue(formData, this.name));
    const former = before?.[this.name] ? this.rowsOf(flaggedValue(before, this.name)) : [];
    const booked = await this.book(changesOf(rows, former, this.keys), submission);
    return booked?.length ? [{ key: toText(formData[`${this.name}_key`]), value: booked }] : [];
  }

  protected rowsOf(value: unknown): Row[] {
    return rowsIn(value);
  }

  /** Gives the rows as they are sent, or nothing when they stay as they are. */
  protected abstract book(
    changes: readonly RowChange[],
    submission: Submission,
  ): Promise<readonly Row[] | undefined>;
}

/** Each keeps its place, since the answer goes by it: what is no row is an empty one. */
export function rowsIn(value: unknown): Row[] {
  return isArray(value) ? value.map((row) => (isDict(row) ? row : {})) : [];
}

/** By how much an amount has changed; nothing when it has not. An amount of 0 where there was none is a change. */
export function difference({ row, former }: RowChange, column: string): number | undefined {
  const [amount, before] = [toAmount(row?.[column]), toAmount(former?.[column])];
  return amount === before ? undefined : addAmounts(amount, -(before ?? 0));
}

/** First the present rows in their order, then those that are gone. */
function changesOf(rows: readonly Row[], former: readonly Row[], keys: readonly string[]): RowChange[] {
  // Rows without any key pair among themselves.
  const withoutKey = (key: string) => (key === keys.at(-1) ? '' : undefined);
  const pairs = pairRows(
    rows,
    former,
    ...keys.map((key) => (row: Row) => toText(row[key]) || withoutKey(key)),
  );
  const found = new Set(pairs.values());
  return [
    ...rows.map((row) => ({ row, former: pairs.get(row) })),
    ...former.filter((row) => !found.has(row)).map((row) => ({ row: undefined, former: row })),
  ];
}
