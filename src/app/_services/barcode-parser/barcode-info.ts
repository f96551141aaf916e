export interface BarcodeElement {
  /** GS1 application identifier. */
  ai: string;
  /** GS1 data title. */
  title: string;
  value: string;
  /** As it stands in the code. */
  raw: string;
}

export interface BarcodeInfo {
  elements: BarcodeElement[];
  symbology: 'GS1' | 'EAN-13' | 'EAN13' | 'unknown';
  originalBarcode: string;
  /** The back end's name for codes of a company's own making, else "NOTHING". */
  syscode: string;
}

/** Elements that callers look up. */
export enum BarcodeApplicationIdentifier {
  GTIN,
  NET_WEIGHT,
}
