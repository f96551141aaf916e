import { DatePipe } from '@angular/common';
import { NgModule } from '@angular/core';
import { DateTimePipe } from './date-time.pipe';
import { DurationPipe } from './duration.pipe';
import { FormatIso } from './format-iso.pipe';
import { LegacyDynamicElementsLabelPipe } from './legacy-dynamic-elements-label.pipe';
import { NLSTranslatePipe } from './nls-translate.pipe';
import { SecureImagePipe } from './secure-image.pipe';
import { TimestampPipe } from './timestamp.pipe';

/** The display formatters for services and for component code. Templates import the single pipe. */
@NgModule({
  providers: [
    DatePipe,
    SecureImagePipe,
    DateTimePipe,
    TimestampPipe,
    DurationPipe,
    FormatIso,
    NLSTranslatePipe,
    LegacyDynamicElementsLabelPipe,
  ],
})
export class SharedModule {}
