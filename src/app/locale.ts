/*
 * Chooses the formats and texts that fit the device and loads them before the app draws anything.
 * `supportedLocale` maps a culture to a key of the table of format loaders, and `prepareLanguage`
 * fetches texts and formats side by side. The two choices are independent: texts go by the
 * two-letter language of the browser, formats by the injected `LOCALE_ID`. Missing texts lead to
 * the fallback language, and a locale without an entry registers nothing.
 */
import { registerLocaleData } from '@angular/common';
import { inject, LOCALE_ID } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { LoggingService } from './_services/logging/logging.service';
import { FALLBACK_LANGUAGE } from './_services/texts/provide-texts';
import { currentLanguage } from './_services/texts/texts';
import { errorSummary } from './_util/functions/error-details';

/** Those with texts. */
const LANGUAGES = ['de', 'en', 'fr', 'it'];

/** How dates and numbers are written, by culture. English is always there. */
const LOCALE_DATA: Record<string, () => Promise<{ default: unknown }>> = {
  // Each path is written out, since a bundler can only split off a chunk for an import it can
  // read. Nothing is loaded until the function is called.
  de: () => import('@angular/common/locales/de'),
  'de-AT': () => import('@angular/common/locales/de-AT'),
  'de-BE': () => import('@angular/common/locales/de-BE'),
  'de-CH': () => import('@angular/common/locales/de-CH'),
  'de-IT': () => import('@angular/common/locales/de-IT'),
  'de-LI': () => import('@angular/common/locales/de-LI'),
  'de-LU': () => import('@angular/common/locales/de-LU'),
  it: () => import('@angular/common/locales/it'),
  'it-CH': () => import('@angular/common/locales/it-CH'),
  'it-SM': () => import('@angular/common/locales/it-SM'),
  'it-VA': () => import('@angular/common/locales/it-VA'),
  pl: () => import('@angular/common/locales/pl'),
  cs: () => import('@angular/common/locales/cs'),
  sk: () => import('@angular/common/locales/sk'),
  sl: () => import('@angular/common/locales/sl'),
  sr: () => import('@angular/common/locales/sr'),
  hu: () => import('@angular/common/locales/hu'),
  ro: () => import('@angular/common/locales/ro'),
  'sr-Cyrl': () => import('@angular/common/locales/sr-Cyrl'),
  'sr-Latn': () => import('@angular/common/locales/sr-Latn'),
  sq: () => import('@angular/common/locales/sq'),
  ar: () => import('@angular/common/locales/ar'),
  hy: () => import('@angular/common/locales/hy'),
  be: () => import('@angular/common/locales/be'),
  bs: () => import('@angular/common/locales/bs'),
  bg: () => import('@angular/common/locales/bg'),
  ca: () => import('@angular/common/locales/ca'),
  hr: () => import('@angular/common/locales/hr'),
  da: () => import('@angular/common/locales/da'),
  nl: () => import('@angular/common/locales/nl'),
  et: () => import('@angular/common/locales/et'),
  fi: () => import('@angular/common/locales/fi'),
  el: () => import('@angular/common/locales/el'),
  lv: () => import('@angular/common/locales/lv'),
  lt: () => import('@angular/common/locales/lt'),
  mk: () => import('@angular/common/locales/mk'),
  mt: () => import('@angular/common/locales/mt'),
  pt: () => import('@angular/common/locales/pt'),
  rm: () => import('@angular/common/locales/rm'),
  ru: () => import('@angular/common/locales/ru'),
  es: () => import('@angular/common/locales/es'),
  fr: () => import('@angular/common/locales/fr'),
  sv: () => import('@angular/common/locales/sv'),
  tr: () => import('@angular/common/locales/tr'),
  uk: () => import('@angular/common/locales/uk'),
};

/** The device's culture, or the nearest one that the app knows: "de-CH" for "de-CH-1996", "es" for "es-MX". */
export function supportedLocale(culture: string): string {
  const parts = culture.split('-');
  // Drops one part from the end per round, so the most specific entry wins: "de-CH-1996" fails,
  // then "de-CH" matches before "de" is tried.
  for (; parts.length; parts.pop()) {
    const candidate = parts.join('-');
    if (candidate in LOCALE_DATA) return candidate;
  }
  // Reached by "en-GB" as well, because the table has no "en" key.
  return 'en-US';
}

/** Has texts and formats ready before the first screen is drawn. Fails when there are no texts at all. */
export async function prepareLanguage(): Promise<void> {
  // `inject` works only until the first `await`, so all three calls, `LOCALE_ID` included, have to
  // stay ahead of it.
  const translate = inject(TranslateService);
  const logger = inject(LoggingService);
  // "fr-CH" gives "fr", which has texts; "pl-PL" gives "pl", which has none and leads to the
  // fallback.
  const language = navigator.language.slice(0, 2);
  await Promise.all([
    loadTexts(translate, logger, LANGUAGES.includes(language) ? language : FALLBACK_LANGUAGE),
    registerLocale(inject(LOCALE_ID)),
  ]);
  // Asks the service instead of using `language`, since `loadTexts` may have switched to the
  // fallback meanwhile.
  document.documentElement.lang = currentLanguage(translate);
}

async function loadTexts(
  translate: TranslateService,
  logger: LoggingService,
  language: string,
): Promise<void> {
  try {
    await firstValueFrom(translate.use(language));
  } catch (error) {
    logger.error('prepareLanguage', '- no texts for', language, errorSummary(error));
    // Not caught: a failure here rejects `prepareLanguage`.
    await firstValueFrom(translate.use(FALLBACK_LANGUAGE));
  }
}

async function registerLocale(locale: string): Promise<void> {
  // Undefined for "en-US", whose formats are built into Angular.
  const data = await LOCALE_DATA[locale]?.();
  // Registered under the requested id, by which Angular's pipes look the data up.
  if (data) registerLocaleData(data.default, locale);
}
