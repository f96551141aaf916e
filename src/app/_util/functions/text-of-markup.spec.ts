/*
 * Checks that markup becomes plain text, while a bare ampersand or less-than sign survives.
 */
import { textOfMarkup } from './text-of-markup';

it.each([
  ['Tor 3', 'Tor 3'],
  ['Zurück&shy;setzen<br/><b>jetzt</b>', 'Zurück\u00adsetzen jetzt'],
  ['&lt;Keine Daten&gt;', '<Keine Daten>'],
  ['Meier & Co < 5', 'Meier & Co < 5'],
])('%s reads %s', (markup, text) => expect(textOfMarkup(markup)).toBe(text));
