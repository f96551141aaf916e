import type { XmlElement } from '../../_util/functions/xml-element';
import { toText } from '../../_util/functions/values';
import { AppService } from '../app/app.service';
import { evaluateArithmetic } from './controls/arithmetic';
import type { ControlGroup } from './controls/control-group';
import { round } from './controls/formula';
import type { FieldType } from './field-type';

/** What a keyboard without all signs offers in their place, such as "x" for "*". */
export interface KeyPair {
  readonly from: string;
  readonly to: string;
}

export interface TypedFormulaRules {
  readonly mapping: readonly KeyPair[];
  readonly separatorAsComma: boolean;
}

const OPERATING_SYSTEM = 'operatingSystem';

/** How definitions name the keys of a system. Tablets of Apple say that they are a "mac". */
const SYSTEMS: ReadonlyMap<unknown, string> = new Map([
  ['ios', 'IPhone'],
  ['mac', 'IPad'],
  ['android', 'Android'],
]);

/**
 * The value of a formula that the user has typed; the formula stays as it was typed.
 * @param decimals whole numbers without one
 * @throws while the text cannot be calculated, or has no finite value
 */
export function evaluateTyped(
  text: string,
  { mapping, separatorAsComma, decimals = 0 }: TypedFormulaRules & { readonly decimals?: number | undefined },
): number {
  const mapped = mapping.reduce(
    (typed, { from, to }) => (from ? typed.replaceAll(from, () => to) : typed),
    text,
  );
  const value = evaluateArithmetic(separatorAsComma ? mapped.replaceAll(',', '.') : mapped);
  const result = round(value, 10 ** (Number.isFinite(decimals) ? decimals : 0));
  if (!Number.isFinite(result)) throw new Error(`"${text}" has no finite value`);
  return result;
}

/**
 * Puts the value of a row's formula into another control of it, or empties that when there is no formula.
 * @param isFinished the user has left the formula. Before, the last value stays while the text cannot be calculated.
 */
export function calculateTyped(
  row: ControlGroup,
  result: string,
  rules: Parameters<typeof evaluateTyped>[1],
  isFinished: boolean,
): void {
  const control = row.get(result);
  const formula = toText(row.valueAt('formular'));
  try {
    control?.patch(formula ? evaluateTyped(formula, rules) : null);
  } catch {
    if (isFinished) control?.patch(null);
  }
}

/** The type of a field in whose rows users type formulas. */
export function withTypedFormulas(type: FieldType): FieldType {
  return {
    ...type,
    prepare: async (element, inject) => {
      await Promise.all([type.prepare(element, inject), prepareTypedFormula(element, inject(AppService))]);
    },
  };
}

/** For `prepare` of a field's type: the device names its system only to those who wait. */
export async function prepareTypedFormula(
  element: XmlElement,
  app: { getDeviceInfo(): Promise<{ operatingSystem: string }> },
): Promise<void> {
  // Without a name the keys for all systems hold.
  const device = await app.getDeviceInfo().catch(() => undefined);
  element.set(OPERATING_SYSTEM, device?.operatingSystem);
}

/** What the definition says of the formulas in a field's rows, once `prepareTypedFormula` has run. */
export function readTypedFormulaRules(element: XmlElement): TypedFormulaRules {
  const system = SYSTEMS.get(element.value(OPERATING_SYSTEM));
  const mapping = (system && readPairs(element, system)) || readPairs(element, '') || [];
  return {
    mapping: element.flag('extraKeyMapping', true) ? mapping : [],
    separatorAsComma: element.flag('separatorAsComma', true),
  };
}

/** Only lists of the same length say which key is which. */
function readPairs(element: XmlElement, system: string): KeyPair[] | undefined {
  const from = element.list(`extraKeyMappingFrom${system}`);
  const to = element.list(`extraKeyMappingTo${system}`);
  return from.length && from.length === to.length
    ? from.map((key, index) => ({ from: key, to: to[index] ?? '' }))
    : undefined;
}
