import type { BarcodeInfo } from './barcode-info';

/** Reads codes of a company's own making; also the token of the ordered list of all such parsers. */
export abstract class BarcodeParser {
  /** What the application parameter that selects the parser must hold. */
  abstract readonly name: string;
  /** Part of every result. */
  abstract readonly syscode: string;
  abstract parse(content: string): BarcodeInfo;
}
