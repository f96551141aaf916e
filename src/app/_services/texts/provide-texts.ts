/*
 * Sets up ngx-translate: where texts are loaded from, what a key without text yields, and which
 * language fills the gaps. A caller may pass another loader class, while the other two settings
 * stay the same.
 */
import type { Provider, Type } from '@angular/core';
import { MissingTranslationHandler, provideTranslateService, TranslateLoader } from '@ngx-translate/core';
import { LanguageFileLoader } from './language-file-loader';
import { UndefinedMissingTranslationHandler } from './undefined-missing-translation-handler';

export const FALLBACK_LANGUAGE = 'de';

/** Whoever starts the app chooses the language with `TranslateService.use`. */
export function provideTexts(loader: Type<TranslateLoader> = LanguageFileLoader): Provider[] {
  return provideTranslateService({
    loader: { provide: TranslateLoader, useClass: loader },
    missingTranslationHandler: {
      provide: MissingTranslationHandler,
      useClass: UndefinedMissingTranslationHandler,
    },
    fallbackLang: FALLBACK_LANGUAGE,
  });
}
