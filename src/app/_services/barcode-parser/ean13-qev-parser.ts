import { Injectable } from '@angular/core';
import type { BarcodeInfo } from './barcode-info';
import { BarcodeParser } from './barcode-parser';
import { decimalText } from './gs1-parser';

/** Scales in a shop print them: 2, six digits of the article, five of its weight in grams, a check digit. */
@Injectable({ providedIn: 'root' })
export class Ean13QevParser implements BarcodeParser {
  readonly name = 'EAN-13-INTERNAL-USE-QEV';
  readonly syscode = 'EAN-13-INTERNAL-USE';

  parse(content: string): BarcodeInfo {
    const article = content.slice(1, 7);
    const weight = `0${content.slice(7, 12)}`;
    return {
      elements: [
        { ai: '01', title: 'GTIN', value: article, raw: article },
        { ai: '3103', title: 'NET WEIGHT (kg)', value: decimalText(weight, 3), raw: weight },
      ],
      symbology: 'EAN13',
      originalBarcode: content,
      syscode: this.syscode,
    };
  }
}
