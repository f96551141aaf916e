import { supportedLocale } from './locale';

it.each([
  ['de-CH', 'de-CH'],
  ['es-MX', 'es'],
  ['sr-Cyrl-RS', 'sr-Cyrl'],
  ['ja-JP', 'en-US'],
])('writes dates and numbers of %s as in %s', (culture, locale) => {
  expect(supportedLocale(culture)).toBe(locale);
});
