/*
 * Binds the abstract parser to the general one; `useExisting` shares the root instance instead of
 * building a second parser.
 */
import { NgModule } from '@angular/core';
import { GeneralPlaceholderParserService } from './general-placeholder-parser.service';
import { PlaceholderParserService } from './placeholder-parser.service';

@NgModule({
  providers: [{ provide: PlaceholderParserService, useExisting: GeneralPlaceholderParserService }],
})
export class PlaceholderParserModule {}
