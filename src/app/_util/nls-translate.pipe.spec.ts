/*
 * Runs NLSTranslatePipe with a loader that brings no texts, so each test sets its own. The tests
 * cover fallbacks, nested and flat keys, remembered lookups, repainting and parameters. French is
 * the current language at the start of each.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslateNoOpLoader, TranslateService } from '@ngx-translate/core';
import { provideTexts } from '../_services/texts/provide-texts';
import { md5Hex } from './functions/md5';
import { NLSTranslatePipe } from './nls-translate.pipe';

@Component({
  imports: [NLSTranslatePipe],
  template: `{{ label() | nlsTranslate: 7 : 'kez/Reason' }}`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ReasonColumn {
  readonly label = signal('Stau');
}

let translate: TranslateService;

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [NLSTranslatePipe, provideTexts(TranslateNoOpLoader)] });
  translate = TestBed.inject(TranslateService);
  translate.use('fr');
});

/**
 * Nests the text under type, id 7 and hash, the path that transform joins with dots. The final
 * true merges, so texts set earlier stay.
 */
function serverText(language: string, label: string, text: string): void {
  translate.setTranslation(language, { 'kez/Reason': { '7': { [md5Hex(label)]: text } } }, true);
}

it('hashes the UTF-8 bytes of a label', () => {
  // In UTF-8 the ä takes two bytes and the € three, so hashing character codes would give another
  // value.
  expect(md5Hex('Mängel €')).toBe('08e85f315e9a99e9b492b842b6f3b35b');
});

it('translates a label, falls back to German and then to the label itself', async () => {
  const pipe = TestBed.inject(NLSTranslatePipe);
  const show = (label: unknown) => pipe.transform(label, 7, 'kez/Reason');

  expect(show('Stau')).toBe('Stau');
  serverText('de', 'Stau', 'Verkehrsstau');
  expect(show('Stau')).toBe('Verkehrsstau');
  serverText('fr', 'Stau', 'Bouchon');
  expect(show('Stau')).toBe('Bouchon');
  // Never the text of the label before.
  expect(show('Panne')).toBe('Panne');
  // A label that is no string is turned into text before any lookup.
  expect(show(12)).toBe('12');
  expect(show(null)).toBeUndefined();
  // The server may send flat keys as well.
  translate.setTranslation('fr', { [`kez/Reason.7.${md5Hex('Panne')}`]: 'Avarie' }, true);
  // Panne was remembered as itself above; the new texts begin an empty map, so it is looked up
  // afresh.
  expect(show('Panne')).toBe('Avarie');
});

it('looks a repeated label up once, and none of an object without texts', () => {
  const pipe = TestBed.inject(NLSTranslatePipe);
  const lookup = vi.spyOn(pipe, 'translateLabel');
  // Owners are collected from all languages, so this Italian text makes id 7 known while French is
  // current. Id 8 stays unknown.
  serverText('it', 'Stau', 'Coda');
  for (const label of ['Stau', 'Panne', 'Stau', 'Panne'])
    for (const id of [7, 8]) expect(pipe.transform(label, id, 'kez/Reason')).toBe(label);
  // Of eight calls, the four for id 8 return early, and id 7 looks up each of the two labels once.
  expect(lookup).toHaveBeenCalledTimes(2);
});

it('repaints when texts arrive and when the language changes', async () => {
  // The label never changes in this test, so each repaint comes from the texts or the language.
  const screen = TestBed.createComponent(ReasonColumn);
  await screen.whenStable();
  expect(screen.nativeElement).toHaveProperty('textContent', 'Stau');
  serverText('fr', 'Stau', 'Bouchon');
  await screen.whenStable();
  expect(screen.nativeElement).toHaveProperty('textContent', 'Bouchon');
  serverText('it', 'Stau', 'Coda');
  translate.use('it');
  await screen.whenStable();
  expect(screen.nativeElement).toHaveProperty('textContent', 'Coda');
});

it('reads parameters given as a record or as text', () => {
  translate.setTranslation('fr', { GREETING: '{{name}}, {{ count }}' });
  const pipe = TestBed.inject(NLSTranslatePipe);
  expect(pipe.translateLabel('GREETING', { name: 'Ann', count: 1 })).toBe('Ann, 1');
  // The quoted value is matched as a whole, so the colons inside it do not turn "at" or "7" into
  // keys.
  expect(pipe.translateLabel('GREETING', "{name: 'at: 7:30', 'count': 2}")).toBe('at: 7:30, 2');
  // With no colon after it, the name stays unquoted and JSON.parse fails.
  expect(() => pipe.translateLabel('GREETING', '{name')).toThrow(
    'Wrong parameter in TranslatePipe. Expected a valid Object, received: {name',
  );
});
