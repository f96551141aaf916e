import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toAmount } from '../../../../_util/functions/to-amount';

/** Takes a scanned piece from what the row still lacks, and checks it with the last one. Gives whether the row wanted it. */
export function countDown(row: ControlGroup): boolean {
  const [checked, correction, amount] = ['checked', 'correction', 'amt'].map((name) => row.get(name));
  if (!checked || !correction || !amount || checked.raw() === true) return false;
  const missing = (toAmount(correction.raw()) ?? toAmount(amount.raw()) ?? 0) - 1;
  if (missing <= 0) checked.patch(true);
  correction.patch(missing > 0 ? missing : null);
  return true;
}
