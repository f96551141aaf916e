/*
 * Tests the search on two levels: findSuggestions as a plain function over handmade entries, then
 * the rendered component, driven by DOM events on its input and buttons. The component tests wait
 * for the fixture to be stable before they read the page, since a changed signal reaches the
 * template only then. Outputs are gathered in one array, so their order is checked along with
 * their values.
 */
import { TestBed } from '@angular/core/testing';
import { provideTestTexts } from '../../../testing/texts';
import { KEZAutoCompleteComponent } from './kezauto-complete.component';
import { PickedEntries } from './picked-entries';
import { findSuggestions, type Suggestion, type SuggestionFilter } from './suggestions';

/**
 * The number is the object itself, so results can be compared as plain lists of numbers.
 */
const entry = (object: number, name = `Article ${object}`, searchfield = ''): Suggestion<number> => ({
  object,
  name,
  searchfield,
});
const many = Array.from({ length: 50 }, (_, index) => entry(index));

describe('Suggestions', () => {
  it.each<[string, Suggestion<number>[], string, Partial<SuggestionFilter<number>>, number[]]>([
    ['all for a short query', many, 'zz', { maxResults: 3 }, [0, 1, 2]],
    [
      'by a part of the name or of the keywords',
      [entry(1, 'Big pump'), entry(2, 'x', 'xPUMPs'), entry(3)],
      'PUM',
      {},
      [1, 2],
    ],
    [
      'without those that the owner rejects',
      many,
      '',
      { maxResults: 2, additionalFilterFunc: (id) => id > 5 },
      [6, 7],
    ],
    ['none', many, 'pump', {}, []],
  ])('are %s', (_, entries, query, filter, expected) => {
    // The row's filter comes last and overrides the defaults. "zz" is shorter than 3, so no name
    // is compared and the first three of the 50 entries are found.
    const found = findSuggestions(entries, query, { minQueryLength: 3, maxResults: 30, ...filter });
    expect(found.map(({ object }) => object)).toEqual(expected);
  });
});

it('hands out what was picked once, when the user taps the button', async () => {
  TestBed.configureTestingModule({ providers: provideTestTexts() });
  const fixture = TestBed.createComponent<KEZAutoCompleteComponent<number>>(KEZAutoCompleteComponent);
  fixture.componentRef.setInput('data', () => [entry(1, '<b>Pump</b>'), entry(2)]);
  const element = fixture.nativeElement as HTMLElement;
  const events: unknown[] = [];
  fixture.componentInstance.selected.subscribe((object) => events.push(object));
  fixture.componentInstance.onFocus.subscribe(() => events.push('open'));
  fixture.componentInstance.onBlur.subscribe(() => events.push('closed'));
  const type = async (value: string) => {
    element.querySelector('ion-input')?.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
    await fixture.whenStable();
  };
  const add = element.querySelector<HTMLElement & { disabled: boolean }>('ion-button');

  await fixture.whenStable();
  // Nothing is picked yet, so this tap must leave no event.
  add?.click();
  await type('pum');
  element.querySelector<HTMLElement>('.list button')?.click();
  await fixture.whenStable();
  expect(element.querySelector('ion-input')).toHaveProperty('value', 'Pump');
  // Changed text keeps the pick, which only an empty text clears, but it opens the list again.
  await type('Pump 2');
  add?.click();
  add?.click();
  await fixture.whenStable();
  // "pum" opens, the pick closes, "Pump 2" opens, and the first tap hands out 1 and closes. The
  // second tap finds no pick left.
  expect(events).toEqual(['open', 'closed', 'open', 1, 'closed']);
  expect(element.querySelector('ion-input')).toHaveProperty('value', '');
});

it('lets no form forget what was picked and not added', async () => {
  TestBed.configureTestingModule({ providers: [provideTestTexts(), PickedEntries] });
  const fixture = TestBed.createComponent<KEZAutoCompleteComponent<number>>(KEZAutoCompleteComponent);
  fixture.componentRef.setInput('data', () => [entry(1)]);
  const element = fixture.nativeElement as HTMLElement;
  const picks = TestBed.inject(PickedEntries);
  const shown = async () => {
    // The check comes before the wait, because it sets the signal on which the alert depends.
    const areLeft = picks.check();
    await fixture.whenStable();
    return [areLeft, element.querySelector('[role=alert]') !== null];
  };
  expect(await shown()).toEqual([false, false]);
  element.querySelector('ion-input')?.dispatchEvent(new CustomEvent('ionFocus'));
  await fixture.whenStable();
  element.querySelector<HTMLElement>('.list button')?.click();
  expect(await shown()).toEqual([true, true]);
  element.querySelector<HTMLElement>('ion-button')?.click();
  expect(await shown()).toEqual([false, false]);
});
