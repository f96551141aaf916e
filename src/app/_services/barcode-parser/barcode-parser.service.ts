/*
 * Turns a scanned text into elements with their symbology. The scanner's code type picks the way:
 * UPC_A codes go to a custom parser if one is configured for them, and whatever is left goes to
 * the GS1 reader. Readers report an unknown text by throwing, and tryParsingBarcode turns that
 * into a warning and a result without elements.
 */
import { Inject, Injectable } from '@angular/core';
import { CodeId } from '../../../../plugins/nox-peripherals/src/definitions';
import { messageOf } from '../../_util/functions/error-details';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { LoggingService } from '../logging/logging.service';
import { BarcodeApplicationIdentifier, BarcodeElement, BarcodeInfo } from './barcode-info';
import { BarcodeParser } from './barcode-parser';
import { parseGs1 } from './gs1-parser';

const NAME = 'BarcodeParserService';
const CUSTOM_PARSER = 'kezmc.service.barcode-parser.custom-syscode-parser.ean-13-internal-use';
/** Articles that a shop numbers itself. */
const INTERNAL_USE_PREFIX = '2';

/**
 * Net weight is matched by its title, as the last digit of its identifier varies with the
 * decimals: 3102 and 3103 are both weights.
 */
const IS_WANTED: Record<BarcodeApplicationIdentifier, (element: BarcodeElement) => boolean> = {
  [BarcodeApplicationIdentifier.GTIN]: ({ ai }) => ai === '01',
  [BarcodeApplicationIdentifier.NET_WEIGHT]: ({ title }) => title === 'NET WEIGHT (kg)',
};

/** Tells what a scanned text says. */
@Injectable({ providedIn: 'root' })
export class BarcodeParserService {
  constructor(
    private readonly logger: LoggingService,
    private readonly appParameterService: AppParameterService,
    @Inject(BarcodeParser) private readonly customParsers: readonly BarcodeParser[],
  ) {}

  /** Never fails: a text that is no known code has no elements. */
  tryParsingBarcode(codeId: CodeId | undefined, content: string): BarcodeInfo {
    try {
      return this.parse(codeId, content);
    } catch (error) {
      this.logger.warn(NAME, '- barcode could not be parsed:', messageOf(error));
      return { elements: [], symbology: 'unknown', originalBarcode: content, syscode: 'NOTHING' };
    }
  }

  getBarcodeElementForAI(
    elements: readonly BarcodeElement[] | undefined,
    wanted: BarcodeApplicationIdentifier,
  ): BarcodeElement | undefined {
    return elements?.find(IS_WANTED[wanted]);
  }

  private parse(codeId: CodeId | undefined, content: string): BarcodeInfo {
    switch (codeId) {
      case CodeId.CODE128:
        return readGs1(content, 'GS1');
      case CodeId.UPC_A:
        // The default reader steps in only when no custom parser is found; if a custom parser
        // throws, the result is "unknown".
        return this.findCustomParser(content)?.parse(content) ?? readGs1(content, 'EAN-13');
      default:
        return readGs1(content, 'unknown');
    }
  }

  private findCustomParser(content: string): BarcodeParser | undefined {
    const wanted = this.appParameterService.appParameters$.value?.[CUSTOM_PARSER];
    // Leaves before the search, so that ordinary article numbers cause no warning about a missing
    // parser.
    if (!content.startsWith(INTERNAL_USE_PREFIX) || wanted === undefined) return undefined;
    const parser = this.customParsers.find(({ name }) => name === wanted);
    if (!parser)
      this.logger.warn(
        NAME,
        '- Could not find custom upca/ean13 parser with name',
        toText(wanted),
        'using default parser',
      );
    return parser;
  }
}

function readGs1(content: string, symbology: BarcodeInfo['symbology']): BarcodeInfo {
  // Only for UPC_A has the scanner vouched for an article number. "2012345012345" has the check
  // sum 56, not a multiple of 10, and is a GTIN only thanks to this flag.
  const elements = parseGs1(content, symbology === 'EAN-13');
  return { elements, symbology, originalBarcode: content, syscode: 'NOTHING' };
}
