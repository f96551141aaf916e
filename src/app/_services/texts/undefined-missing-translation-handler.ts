import { Injectable } from '@angular/core';
import { MissingTranslationHandler } from '@ngx-translate/core';

/**
 * A key without text in the current language and in German shows nothing instead of itself. Callers rely on it:
 * labels then stand untranslated, and an alert leaves out the button.
 */
@Injectable()
export class UndefinedMissingTranslationHandler extends MissingTranslationHandler {
  handle(): string {
    return '';
  }
}
