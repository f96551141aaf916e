import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import type { Check, Control } from '../../../../_services/form-engine/controls/control';
import { toAmount } from '../../../../_util/functions/to-amount';
import { isValueSet } from '../../../../_util/functions/values';
import { isSameAmount } from './order-item-amounts';

/** Checks of a control in a row of goods. They name what else they look at by its column; one that is missing is empty. */

const sibling = (control: Control, name: string): unknown => control.parent?.valueAt(name);

/** A detail that some reasons ask for. */
export function createRequiredBasedOnReasonValidator(toggle: string, codes: readonly number[]): Check {
  return (control) => (hasReason(control, toggle, codes) ? notEmpty(control) : undefined);
}

/** A reason that says that another amount was delivered. */
export function createNeedsChangeBasedOnReasonValidator(
  toggle: string,
  ordered: string,
  codes: readonly number[],
): Check {
  return (control) =>
    hasReason(control, toggle, codes) && !isChanged(control.value, sibling(control, ordered))
      ? { needsChange: true }
      : undefined;
}

/** Whoever complains gets less, or pays less: one of the two values must differ from its reference. */
export function createCustomQEVChangedValidator(
  toggle: string,
  reference: string,
  partner: string,
  partnerReference: string,
): Check {
  return (control) => {
    // Goods without a price cannot become cheaper.
    const isPriced =
      isValueSet(sibling(control, reference)) && isValueSet(sibling(control, partnerReference));
    if (sibling(control, toggle) !== true || !isPriced) return undefined;
    const isEither =
      !isSameAmount(control.value, sibling(control, reference)) ||
      !isSameAmount(sibling(control, partner), sibling(control, partnerReference));
    return isValueSet(control.value) && isEither ? undefined : { needsChange: true };
  };
}

function isChanged(value: unknown, reference: unknown): boolean {
  return isValueSet(value) && !isSameAmount(value, reference);
}

function hasReason(control: Control, toggle: string, codes: readonly number[]): boolean {
  const code = toAmount(sibling(control, 'reasoncode'));
  return sibling(control, toggle) === true && code !== undefined && codes.includes(code);
}
