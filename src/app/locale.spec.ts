/*
 * Checks which formats a culture is given and which texts the app speaks when language files are
 * missing. A loader that fails on demand stands in for the network, while the real
 * `prepareLanguage` runs in the test's injection context.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateLoader, TranslateService, TranslationObject } from '@ngx-translate/core';
import { Observable, of, throwError } from 'rxjs';
import { SilentLogger } from '../testing/silent-logger';
import { readLanguageFile } from '../testing/texts';
import { LoggingService } from './_services/logging/logging.service';
import { provideTexts } from './_services/texts/provide-texts';
import { prepareLanguage, supportedLocale } from './locale';

// "sr-Cyrl-RS" loses "RS" and matches; neither "ja-JP" nor "ja" has an entry, so the default is
// left.
it.each([
  ['de-CH', 'de-CH'],
  ['es-MX', 'es'],
  ['sr-Cyrl-RS', 'sr-Cyrl'],
  ['ja-JP', 'en-US'],
])('writes dates and numbers of %s as in %s', (culture, locale) => {
  expect(supportedLocale(culture)).toBe(locale);
});

describe('prepareLanguage', () => {
  let missing: string[];

  // Reads `missing` at the moment of each request, so a test sets it before it calls
  // `prepareLanguage`.
  class LossyLoader extends TranslateLoader {
    getTranslation(language: string): Observable<TranslationObject> {
      return missing.includes(language) ? throwError(() => new Error('404')) : of(readLanguageFile(language));
    }
  }

  beforeEach(() => {
    // Makes "fr" the first choice, which differs from the fallback "de".
    vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CH');
    TestBed.configureTestingModule({
      providers: [provideTexts(LossyLoader), { provide: LoggingService, useClass: SilentLogger }],
    });
  });

  afterEach(() => vi.restoreAllMocks());

  it.each([
    [[], 'fr', 'Retour'],
    [['fr'], 'de', 'Zurück'],
  ])('with the files of %j missing, the app speaks %s', async (files, language, text) => {
    missing = files;
    await TestBed.runInInjectionContext(prepareLanguage);
    expect(document.documentElement.lang).toBe(language);
    expect(TestBed.inject(TranslateService).instant('COMMON.BACK')).toBe(text);
  });

  it('does not start an app without any text', async () => {
    // With the fallback gone too, its own error comes through.
    missing = ['fr', 'de'];
    await expect(TestBed.runInInjectionContext(prepareLanguage)).rejects.toThrow('404');
  });
});
