import { toAmount } from '../../_util/functions/to-amount';

type Row = Readonly<Record<string, unknown>>;

/**
 * How much of the cash received at a stop belongs to each of its jobs, by their numbers: in their order, each takes what its
 * card payment has left open.
 * @param payments the rows of the field, of which the last holds the sums
 */
export function cashOfJobs(payments: readonly Row[]): Map<number, number> {
  // Counted in cents, which have no rounding errors.
  let cash = cents(payments.at(-1)?.['sumpaidcash']);
  return new Map(
    payments.slice(0, -1).map((row) => {
      const share = Math.min(cash, Math.max(cents(row['topayamt']) - cents(row['paidcard']), 0));
      cash -= share;
      return [Number(row['jobid']), share / 100];
    }),
  );
}

function cents(amount: unknown): number {
  return Math.round((toAmount(amount) ?? 0) * 100);
}
