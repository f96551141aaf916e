import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { round } from '../../../../_services/form-engine/controls/formula';
import {
  calculateTyped,
  readTypedFormulaRules,
  TypedFormulaRules,
} from '../../../../_services/form-engine/typed-formula';
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import { addAmounts, toAmount } from '../../../../_util/functions/to-amount';
import { isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';

export interface WeightWarning {
  readonly value: number;
  readonly lowerLimit: number;
  readonly upperLimit: number;
}

/** How the amounts and prices of a row follow from each other. A row that lacks one of their columns stays as it is. */
export class OrderItemAmounts {
  /** Without a number nothing is rounded, but for what comes of a formula and the limits of weights. */
  private readonly decimals: number | undefined;
  private readonly formulaRules: TypedFormulaRules;

  constructor(element: XmlElement) {
    this.decimals = element.number('calculationDecimalCount');
    this.formulaRules = readTypedFormulaRules(element);
  }

  /** In the units in which the article is billed. */
  orderedBillingAmount(puamount: unknown, ordered: number | undefined): number {
    return this.round((toAmount(puamount) || 1) * (ordered ?? 1));
  }

  /** Goods sold by weight are weighed. */
  amtdlvChanged(row: ControlGroup): void {
    const factor = toAmount(row.valueAt('puamount'));
    if (isWeighed(row) || !factor || !row.get('amtdlv')) return;
    row.get('amtbillingdlv')?.patch(this.round(factor * (toAmount(row.valueAt('amtdlv')) ?? 0)));
  }

  posvaluereductionChanged(row: ControlGroup): void {
    const price = toAmount(row.valueAt('origposvalue'));
    if (price === undefined) return;
    const percent = toAmount(row.valueAt('posvaluereduction')) ?? 0;
    row.get('posvalue')?.patch(Math.max(this.round(price * (1 - percent / 100)), 0));
  }

  /** While a text is typed that cannot be calculated yet, the last amount stays. */
  formularChanged(row: ControlGroup, isFinished: boolean): void {
    calculateTyped(row, 'amtbillingdlv', { ...this.formulaRules, decimals: this.decimals }, isFinished);
  }

  /** Nothing for a weight within the tolerance of its article. */
  weightWarning(row: ControlGroup, column: string): WeightWarning | undefined {
    const [value, tolerance, delivered, factor] = [column, 'weighttolerance', 'amtdlv', 'puamount'].map(
      (name) => toAmount(row.valueAt(name)),
    );
    if (value === undefined || delivered === undefined || factor === undefined) return undefined;
    if (!tolerance || tolerance < 0) return undefined;
    const limit = (percent: number) =>
      round(delivered * factor * (1 + percent / 100), 10 ** (this.decimals ?? 2));
    const [lowerLimit, upperLimit] = [limit(-tolerance), limit(tolerance)];
    return value < lowerLimit || value > upperLimit ? { value, lowerLimit, upperLimit } : undefined;
  }

  private round(value: number): number {
    return this.decimals === undefined ? addAmounts(value) : round(value, 10 ** this.decimals);
  }
}

export function isWeighed(row: ControlGroup): boolean {
  return convertStringBool(row.valueAt('isweightingarticle'));
}

/** "80.00" is the same price as 80. */
export function isSameAmount(one: unknown, other: unknown): boolean {
  return isValueSet(one) || isValueSet(other) ? toAmount(one) === toAmount(other) : true;
}
