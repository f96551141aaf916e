/*
 * Runs the parser service with the real GS1 reader and the real shop parser; only the logger and
 * the application parameters are replaced. A table of scans covers the default reading, and
 * further tests cover shop labels, the choice of the custom parser and the lookup of elements.
 * Counting the warnings shows whether a reading failed or a configured parser was not found.
 */
import { BehaviorSubject } from 'rxjs';
import { CodeId } from '../../../../plugins/nox-peripherals/src/definitions';
import { SilentLogger } from '../../../testing/silent-logger';
import { AppParameter } from '../../_model/app-parameter';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import { BarcodeApplicationIdentifier } from './barcode-info';
import { BarcodeParserService } from './barcode-parser.service';
import { Ean13QevParser } from './ean13-qev-parser';

/**
 * Must equal the name of Ean13QevParser, since the service compares the two.
 */
const SHOP_PARSER = 'EAN-13-INTERNAL-USE-QEV';
/** Between elements of variable length. */
const GS = '\u001D';

describe('BarcodeParserService', () => {
  let logger: SilentLogger;
  // A fresh logger for each test, or warnings of earlier tests would be counted.
  beforeEach(() => (logger = new SilentLogger()));

  // Builds the service by hand with a list of one custom parser. Without an argument the parameter
  // is undefined, so the default reader takes the shop codes as well.
  function parser(customParser?: string): BarcodeParserService {
    const record = { 'kezmc.service.barcode-parser.custom-syscode-parser.ean-13-internal-use': customParser };
    const parameters = { appParameters$: new BehaviorSubject(new AppParameter(record)) };
    return new BarcodeParserService(logger, parameters as unknown as AppParameterService, [
      new Ean13QevParser(),
    ]);
  }

  // A function, because the lines are to be counted at the time of the question.
  const warnings = () => logger.lines.filter(({ level }) => level === 'warn').length;

  // Each row holds a name, the scanner's code type, the text, the expected symbology and the
  // expected elements. Rows without elements expect "unknown" even for a Code 128, since a text
  // that cannot be read loses its symbology. In "3103001500" the last digit of 3103 asks for three
  // decimals: 001500 becomes 1.5.
  it.each<[string, CodeId | undefined, string, string, [ai: string, title: string, value: string][]]>([
    ['EAN-13', CodeId.UPC_A, '4006381333931', 'EAN-13', [['01', 'GTIN', '4006381333931']]],
    ['EAN-8', CodeId.UPC_A, '96385074', 'EAN-13', [['01', 'GTIN', '96385074']]],
    ['UPC-A', CodeId.UPC_A, '036000291452', 'EAN-13', [['01', 'GTIN', '036000291452']]],
    [
      'an article number in a Code 128',
      CodeId.CODE128,
      '4006381333931',
      'GS1',
      [['01', 'GTIN', '4006381333931']],
    ],
    [
      'GS1-128 with a weight',
      CodeId.CODE128,
      `010950600013435210ABC123${GS}3103001500`,
      'GS1',
      [
        ['01', 'GTIN', '09506000134352'],
        ['10', 'BATCH/LOT', 'ABC123'],
        ['3103', 'NET WEIGHT (kg)', '1.5'],
      ],
    ],
    [
      'GS1-128 of a pallet',
      CodeId.CODE128,
      '00340123450000000017',
      'GS1',
      [['00', 'SSCC', '340123450000000017']],
    ],
    // Also an EAN-8 by its check digit: the scanner's mark tells the date from it.
    ['GS1-128 with its mark', CodeId.CODE128, ']C111251224', 'GS1', [['11', 'PROD DATE', '251224']]],
    [
      'GS1-128 with a count',
      CodeId.CODE128,
      `3012${GS}3922199`,
      'GS1',
      [
        ['30', 'VAR. COUNT', '12'],
        ['3922', 'PRICE', '1.99'],
      ],
    ],
    [
      'GS1 DataMatrix',
      CodeId.DATAMATRIX,
      `01095060001343521726123110ABC123${GS}2112345`,
      'unknown',
      [
        ['01', 'GTIN', '09506000134352'],
        ['17', 'USE BY or EXPIRY', '261231'],
        ['10', 'BATCH/LOT', 'ABC123'],
        ['21', 'SERIAL', '12345'],
      ],
    ],
    [
      'GS1 QR code',
      CodeId.QR,
      ']Q3010950600013435210ABC',
      'unknown',
      [
        ['01', 'GTIN', '09506000134352'],
        ['10', 'BATCH/LOT', 'ABC'],
      ],
    ],
    [
      'an article number of a shop without a parser',
      CodeId.UPC_A,
      '2012345012345',
      'EAN-13',
      [['01', 'GTIN', '2012345012345']],
    ],
    ['QR code with an address', CodeId.QR, 'https://example.org/4006381333931', 'unknown', []],
    ['plain Code 128', CodeId.CODE128, 'KEZ-0042', 'unknown', []],
    ['a text that begins like an element', CodeId.QR, '10 Downing Street', 'unknown', []],
    ['a date that is cut off', CodeId.CODE128, '010950600013435217261', 'unknown', []],
    ['nothing', undefined, '', 'unknown', []],
  ])('reads %s', (_name, codeId, content, symbology, expected) => {
    const info = parser().tryParsingBarcode(codeId, content);
    expect(info).toMatchObject({ symbology, originalBarcode: content, syscode: 'NOTHING' });
    expect(info.elements.map(({ ai, title, value }) => [ai, title, value])).toEqual(expected);
    // A failed reading warns exactly once, a successful one not at all.
    expect(warnings()).toBe(expected.length ? 0 : 1);
  });

  // Five digits of grams become kilograms without needless zeros: "00500" is 500 / 1000, so "0.5".
  it.each([
    ['01234', '1.234'],
    ['00500', '0.5'],
    ['12000', '12'],
    ['00000', '0'],
  ])('reads the weight %s from the label of a shop', (grams, value) => {
    // 2, the article 123456, the grams and a last digit, 13 in all. That digit is a fixed 0, which
    // works because the shop parser does not verify it.
    const content = `2123456${grams}0`;
    expect(parser(SHOP_PARSER).tryParsingBarcode(CodeId.UPC_A, content)).toEqual({
      elements: [
        { ai: '01', title: 'GTIN', value: '123456', raw: '123456' },
        { ai: '3103', title: 'NET WEIGHT (kg)', value, raw: `0${grams}` },
      ],
      symbology: 'EAN13',
      originalBarcode: content,
      syscode: 'EAN-13-INTERNAL-USE',
    });
  });

  // The symbology tells who has read the code: "EAN13" comes from the shop parser, "EAN-13" from
  // the default reader.
  it('takes the parser of shops for their own articles only, and for none when nobody knows its name', () => {
    expect(parser(SHOP_PARSER).tryParsingBarcode(CodeId.UPC_A, '4006381333931').symbology).toBe('EAN-13');
    // The first code begins with 4, so no custom parser was looked for and none could be missed.
    expect(warnings()).toBe(0);
    expect(parser('ANOTHER').tryParsingBarcode(CodeId.UPC_A, '2123456012340').symbology).toBe('EAN-13');
    // This one begins with 2 and its parser is unknown: one warning, yet the code is still read.
    expect(warnings()).toBe(1);
  });

  it('finds elements by what they mean', () => {
    const service = parser();
    const weight = { ai: '3102', title: 'NET WEIGHT (kg)', value: '1.5', raw: '000150' };
    const { GTIN, NET_WEIGHT } = BarcodeApplicationIdentifier;
    // The weight is found although its identifier is 3102 and not 3103, because the title decides.
    expect(service.getBarcodeElementForAI([weight], NET_WEIGHT)).toBe(weight);
    expect(service.getBarcodeElementForAI([weight], GTIN)).toBeUndefined();
    expect(service.getBarcodeElementForAI(undefined, GTIN)).toBeUndefined();
  });
});
