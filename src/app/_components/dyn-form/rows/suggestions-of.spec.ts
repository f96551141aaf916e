/*
 * Checks the names and search texts that a field's search offers, against three articles in a
 * subject that the tests share. Before each test the catalogue is put back and a new service is
 * set up from stubs, with one German text. The tests then call the function that an offer returns,
 * as the search would.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { provideTestTexts } from '../../../../testing/texts';
import type { KEZObject } from '../../../_model/kez-object';
import { Material } from '../../../_model/material';
import { MaterialsService } from '../../../_services/materials/materials.service';
import { md5Hex } from '../../../_util/functions/md5';
import { MaterialSuggestions, suggestionsOf } from './suggestions-of';

const material = (id: number, label: string, more: object = {}) => Material.fromDto({ id, label, ...more });
/**
 * Crate has no sort key and so comes last when sorted. "Ä" has a higher character code than "b",
 * yet Hose is expected before Pump.
 */
const CATALOGUE = [
  material(1, 'Crate', { extid: 'A1', searchkey: 'C', additionalinfotext: 'red' }),
  material(2, 'Pump', { sortkey: 'b' }),
  material(3, 'Hose', { sortkey: 'Ä', groupid: 'G' }),
];

const usual = {
  hasCustomSearchLabel: false,
  getSearchLabel: (_object: KEZObject, text: string) => text,
  getSearchKeywords: (_object: KEZObject, text: string) => text,
};
const custom = {
  hasCustomSearchLabel: true,
  getSearchLabel: ({ id }: KEZObject) => `No. ${id.kezId}`,
  getSearchKeywords: (_object: KEZObject, text: string) => `words of ${text}`,
};

const materials$ = new BehaviorSubject(CATALOGUE);
let suggestions: MaterialSuggestions;

beforeEach(() => {
  // A test below puts in another catalogue, which would otherwise stay for the next one.
  materials$.next(CATALOGUE);
  const materialsOnTheMove$ = new BehaviorSubject([2]);
  TestBed.configureTestingModule({
    providers: [
      provideTestTexts(),
      { provide: MaterialsService, useValue: { materials$, materialsOnTheMove$ } },
    ],
  });
  // Merged, so that other German texts stay. Only Crate has a translation: the other labels come
  // through as they are.
  TestBed.inject(TranslateService).setTranslation(
    'de',
    { 'kez/Material': { 1: { [md5Hex('Crate')]: 'Kiste' } } },
    true,
  );
  suggestions = TestBed.inject(MaterialSuggestions);
});

it.each([
  ['translated', ['A1 - Kiste - C', 'Pump', 'Hose']],
  ['sorted', ['Hose', 'Pump', 'A1 - Kiste - C']],
  ['described', ['A1 - Crate - C - red', '<b>Pump', 'Hose']],
] as const)('offers the articles %s', (view, expected) => {
  const shown = suggestions
    .offer(() => usual, view)()
    .map(({ name, bold }) => (bold ? `<b>${name}` : name));
  expect(shown).toEqual(expected);
});

it('shares the texts of the catalogue, and leaves an open search as it is', () => {
  const offered = suggestions.offer(() => usual, 'sorted');
  // This first call fixes the list, so it has to come before the catalogue changes.
  const [first] = offered();
  expect(
    suggestions.offer(
      () => usual,
      'translated',
      ({ groupid }) => groupid === 'G',
    )(),
  ).toEqual([first]);
  // The very same object: sorting and filtering pass suggestions on without copying them.
  expect(suggestions.offer(() => usual, 'translated')()[2]).toBe(first);
  materials$.next([material(4, 'Valve')]);
  expect(offered()[0]).toBe(first);
  expect(suggestions.offer(() => usual, 'sorted')()).toMatchObject([{ name: 'Valve' }]);
});

it('names things as the definition of the field says', () => {
  expect(suggestionsOf(CATALOGUE, custom)[0]).toMatchObject({
    name: 'No. 1',
    searchfield: 'words of Crate',
  });
  // The keywords are made from the text before the custom label replaces it, hence not "words of
  // No. 2".
  expect(suggestions.offer(() => custom, 'translated')()[1]).toMatchObject({ searchfield: 'words of Pump' });
});
