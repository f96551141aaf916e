import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateLoader, TranslateService, TranslationObject } from '@ngx-translate/core';
import { readFileSync } from 'node:fs';
import { Observable, of } from 'rxjs';
import { provideTexts } from '../app/_services/texts/provide-texts';

export const LANGUAGES = ['de', 'en', 'fr', 'it'];

export function readLanguageFile(language: string): TranslationObject {
  return JSON.parse(readFileSync(`src/assets/i18n/${language}.json`, 'utf8')) as TranslationObject;
}

class LanguageFilesOnDisk extends TranslateLoader {
  getTranslation(language: string): Observable<TranslationObject> {
    return of(readLanguageFile(language));
  }
}

/** The app's real texts, for the providers of a component test. German until the test calls `use`. */
export function provideTestTexts(): Provider[] {
  return provideTexts(LanguageFilesOnDisk);
}

/** The app's real texts, for a test that constructs its service itself. */
export function testTexts(language = 'de'): TranslateService {
  TestBed.configureTestingModule({ providers: provideTestTexts() });
  const translate = TestBed.inject(TranslateService);
  translate.use(language);
  return translate;
}
