/*
 * Checks how typed formulas are calculated, from the key lists of a definition to the rounded
 * number. Each run follows the order that the code needs: `prepareTypedFormula` notes the system
 * in the element, then `readTypedFormulaRules` picks the key pairs for it.
 */
import { XmlElement } from '../../_util/functions/xml-element';
import { evaluateTyped, prepareTypedFormula, readTypedFormulaRules } from './typed-formula';

/**
 * The lists for Android differ in length, so they do not count and the general pair holds: "3x4"
 * becomes 3*4 = 12, as on an unknown system.
 */
const KEYS = [
  'extraKeyMappingFrom="x" extraKeyMappingTo="*"',
  'extraKeyMappingFromIPhone="x,:" extraKeyMappingToIPhone="+,/"',
  'extraKeyMappingFromIPad="x" extraKeyMappingToIPad="-"',
  'extraKeyMappingFromAndroid="x,:" extraKeyMappingToAndroid="/"',
].join(' ');

// Halves are rounded up, so -2.5 gives -2. With 20 decimals, 1e300 overflows while it is scaled,
// which counts as no finite value.
it.each<[string, string, number | undefined, number | undefined]>([
  ['3x4', 'mac', 2, -1],
  ['3x4:2', 'ios', 2, 5],
  ['3x4', 'android', 2, 12],
  ['3x4', 'windows', 2, 12],
  ['2,5*4', 'android', 0, 10],
  ['10/3', 'android', 3, 3.333],
  ['10/3', 'android', undefined, 3],
  ['10/3', 'android', NaN, 3],
  ['2.5', 'android', 0, 3],
  ['-2.5', 'android', 0, -2],
  ['3*', 'android', 0, undefined],
  ['1/0', 'android', 0, undefined],
  ['1e300*1', 'android', 20, undefined],
  ['', 'android', 0, undefined],
])(
  'calculates "%s", typed on %s, with %s decimals: %s',
  async (text, operatingSystem, decimals, expected) => {
    const element = XmlElement.parse(`<field ${KEYS}/>`);
    await prepareTypedFormula(element, { getDeviceInfo: async () => ({ operatingSystem }) });
    const calculate = () => evaluateTyped(text, { ...readTypedFormulaRules(element), decimals });
    if (expected === undefined) expect(calculate).toThrow();
    else expect(calculate()).toBe(expected);
  },
);

it('takes each key for itself when the definition says so, and needs no name of the system', async () => {
  const element = XmlElement.parse(`<field ${KEYS} separatorAsComma="false"/>`);
  // A rejected request leaves the system undefined, so the general pair applies.
  await prepareTypedFormula(element, { getDeviceInfo: () => Promise.reject(new Error('no device')) });
  const rules = readTypedFormulaRules(element);
  expect(evaluateTyped('3x4', rules)).toBe(12);
  expect(() => evaluateTyped('2,5', rules)).toThrow();
  element.set('extraKeyMapping', 'false');
  expect(() => evaluateTyped('3x4', readTypedFormulaRules(element))).toThrow();
});
