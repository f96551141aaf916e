/*
 * Checks how form texts from several merges reach the pipe, including a change of language on the
 * same pipe instance.
 */
import { TestBed } from '@angular/core/testing';
import { testTexts } from '../../testing/texts';
import { FormTexts } from '../_services/texts/form-texts';
import { FormLabelPipe } from './form-label.pipe';

it('shows the texts of forms in the language of the user', () => {
  const translate = testTexts('en');
  const texts = TestBed.inject(FormTexts);
  const pipe = new FormLabelPipe(texts);
  texts.merge({ en: { 'Nr. 1': 'No. 1', Feld: 'Field' }, fr: { Feld: 'Champ' } });
  // Overrides "Feld" but must leave "Nr. 1" from the first merge in place.
  texts.merge({ en: { Feld: 'Box', 'Teil {counter}': 'Part {{counter}}' } });
  texts.merge(undefined);
  const shown = ['Nr. 1', 'Feld *', 'Feld*', 'Anderes *', ['a', 'b'], undefined].map((text) =>
    pipe.transform(text),
  );
  // The mark is a space and an asterisk, so "Feld*" is looked up whole and stays untranslated.
  expect(shown).toEqual(['No. 1', 'Box *', 'Feld*', 'Anderes *', 'a,b', undefined]);
  expect(pipe.transform('Teil {counter}', { counter: 3 })).toBe('Part 3');
  translate.use('fr');
  expect(pipe.transform('Feld')).toBe('Champ');
});
