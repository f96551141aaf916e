/*
 * Compares the language files with the German one and checks what `loadedText` gives when a text
 * is missing. A file is reduced to an outline of keys and placeholders, so that translations may
 * differ in wording but not in structure.
 */
import { LANGUAGES, readLanguageFile, testTexts } from '../../../testing/texts';
import { loadedText } from './texts';

/** Key and placeholders of every text, in the order of the keys. */
function outline(texts: object, path = ''): string[] {
  // For example, `{ A: { B: 'Hi {{ name }}' } }` becomes `['A.B {{name}}']`. Placeholders are
  // sorted within a text, since another language may need them in another order.
  return Object.entries(texts)
    .flatMap(([key, value]: [string, unknown]) => {
      if (typeof value === 'object' && value) return outline(value, `${path}${key}.`);
      // The lazy `.*?` keeps two placeholders in one text apart instead of matching from the first
      // braces to the last.
      const placeholders = String(value).match(/{{.*?}}/g) ?? [];
      return `${path}${key} ${placeholders
        .map((text) => text.replace(/\s/g, ''))
        .sort()
        .join(' ')}`;
    })
    .sort();
}

it.each(LANGUAGES.slice(1))('%s has every German text, with the same placeholders', (language) => {
  expect(outline(readLanguageFile(language))).toEqual(outline(readLanguageFile('de')));
});

it.each(LANGUAGES)('no text is empty in %s', (language) => {
  expect(JSON.stringify(readLanguageFile(language))).not.toContain(':""');
});

it('gives the text of the language, else the German one, else the empty text', async () => {
  const translate = testTexts('en');
  // `true` merges the text into the German ones instead of replacing them.
  translate.setTranslation('de', { 'ONLY-GERMAN': 'Nur deutsch' }, true);

  expect(await loadedText(translate, 'COMMON.ERROR.TITLE')).toBe('Error');
  expect(await loadedText(translate, 'ONLY-GERMAN')).toBe('Nur deutsch');
  expect(await loadedText(translate, 'NO.SUCH.KEY')).toBe('');
  // This key names a group, so the result is an object, not a string, and becomes the empty text.
  expect(await loadedText(translate, 'COMMON.ERROR')).toBe('');
});
