import { toText } from '../../../_util/functions/values';
import { evaluateArithmetic } from './arithmetic';

/**
 * The value of an equation such as "{1}*{2}", in which the operands stand under their numbers. An empty operand counts as
 * 0. Commas are decimal commas.
 * @param magnitude 100 for two decimals
 * @throws when the equation cannot be calculated
 */
export function evaluateFormula(equation: string, operands: readonly unknown[], magnitude = 100): number {
  // Only the first place of each number is filled: definitions name an operand once for each use.
  const filled = operands.reduce<string>(
    (text, operand, index) => text.replace(`{${index + 1}}`, () => toText(operand) || '0'),
    equation,
  );
  const result = round(evaluateArithmetic(filled.replaceAll(',', '.')), magnitude);
  if (!Number.isFinite(result)) throw new Error(`"${equation}" has no finite value`);
  return result;
}

/**
 * Like `evaluateFormula` of an equation that adds all values.
 * @throws when one cannot be calculated
 */
export function evaluateSum(values: readonly unknown[], magnitude = 100): number {
  const amounts = values.map((value) =>
    typeof value === 'number' ? value : evaluateArithmetic((toText(value) || '0').replaceAll(',', '.')),
  );
  return round(
    amounts.reduce((sum, amount) => sum + amount, 0),
    magnitude,
  );
}

/** Halves go up, also below zero. */
export function round(value: number, magnitude = 100): number {
  return Math.round(value * magnitude) / magnitude;
}
