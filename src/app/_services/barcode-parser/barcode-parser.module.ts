import { NgModule, Type } from '@angular/core';
import { BarcodeParser } from './barcode-parser';
import { Ean13QevParser } from './ean13-qev-parser';

/** In the order in which they are asked: the first with the wanted name reads the code. */
const BARCODE_PARSERS: Type<BarcodeParser>[] = [Ean13QevParser];

@NgModule({
  providers: BARCODE_PARSERS.map((parser) => ({ provide: BarcodeParser, useExisting: parser, multi: true })),
})
export class BarcodeParserModule {}
