import type { BarcodeElement } from './barcode-info';
import { findApplicationIdentifier } from './gs1-application-identifiers';

/** Ends data of variable length. */
const SEPARATOR = '\u001D';
/** Scanners may say before the text what they read; these codes hold nothing but GS1 elements. */
const GS1_MARK = /^\](?:C1|e0|d2|Q3|J1)/;
const ANY_MARK = /^\][A-Za-z]\d/;
const DIGITS = /^\d*$/;
/** The characters that GS1 allows: most texts that only begin like an element hold others, such as a blank. */
const GS1_CHARACTERS = /^[!-#%-?A-Z_a-z]*$/;

/**
 * The elements of a code; a bare article number counts as GTIN. Fails for any other text.
 * @param isRetailCode the scanner has told that it is an article number: its check digit need not prove it
 */
export function parseGs1(text: string, isRetailCode = false): BarcodeElement[] {
  const content = text.replace(ANY_MARK, '');
  const isMarked = GS1_MARK.test(text) || content.startsWith(SEPARATOR);
  if (!isMarked && isArticleNumber(content, isRetailCode))
    return [{ ai: '01', title: 'GTIN', value: content, raw: content }];
  return parseElements(content);
}

/** The number of the digits with a decimal point, as short as it can be written. */
export function decimalText(digits: string, decimals: number): string {
  return String(Number(digits) / 10 ** decimals);
}

function isArticleNumber(text: string, isRetailCode: boolean): boolean {
  return /^(?:\d{8}|\d{12,14})$/.test(text) && (isRetailCode || hasCheckDigit(text));
}

/** From the right, every second digit counts three times. */
function hasCheckDigit(digits: string): boolean {
  const sum = [...digits].reverse().reduce((sum, digit, i) => sum + Number(digit) * (i % 2 ? 3 : 1), 0);
  return sum % 10 === 0;
}

function parseElements(content: string): BarcodeElement[] {
  const elements: BarcodeElement[] = [];
  let rest = content;
  while (rest) {
    if (rest.startsWith(SEPARATOR)) {
      rest = rest.slice(SEPARATOR.length);
      continue;
    }
    const element = parseFirstElement(rest);
    elements.push(element);
    rest = rest.slice(element.ai.length + element.raw.length);
  }
  if (!elements.length) throw new Error('the code is empty');
  return elements;
}

function parseFirstElement(text: string): BarcodeElement {
  const identifier = findApplicationIdentifier(text);
  if (!identifier) throw new Error(`no GS1 application identifier at "${text.slice(0, 4)}"`);
  const { ai, title, digitsOnly, minLength, maxLength, lastDigit } = identifier;
  const [data = ''] = text.slice(ai.length).split(SEPARATOR, 1);
  const raw = minLength === maxLength ? data.slice(0, maxLength) : data;
  const isValid =
    raw.length >= minLength &&
    raw.length <= maxLength &&
    DIGITS.test(ai) &&
    (digitsOnly ? DIGITS : GS1_CHARACTERS).test(raw);
  if (!isValid) throw new Error(`"${raw}" cannot be the data of ${ai} ${title}`);
  const value = lastDigit === 'decimals' ? decimalText(raw, Number(ai.slice(-1))) : raw;
  return { ai, title, value, raw };
}
