/*
 * Opens the picker on a fixed day with a stubbed modal controller, turns its wheels through events
 * and checks the options offered and the date it closes with.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { provideTestTexts } from '../../../../../testing/texts';
import { PeriodPickerComponent } from './period-picker.component';

/**
 * Takes the calls of an observer but never reports that an element came into view.
 */
class NeverInView {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
}

beforeEach(() => {
  vi.stubGlobal('IntersectionObserver', NeverInView);
  // Only Date is faked, so real timers go on running while a test waits. With this day and
  // maxYears at 3, the wheel offers 2024 to 2026.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 1) });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function open(pagingType: string, start: Date) {
  const closed: unknown[] = [];
  // Keeps the date alone; the role, passed second, is dropped.
  const dismiss = async (data: unknown) => closed.push(data);
  TestBed.configureTestingModule({
    providers: [provideTestTexts(), { provide: ModalController, useValue: { dismiss } }],
  });
  const inputs = { pagingType, start, maxYears: 3 };
  const fixture = TestBed.createComponent(PeriodPickerComponent, {
    bindings: Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value)),
  });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const columns = [...element.querySelectorAll('ion-picker-column')];
  return {
    options: () => columns.map((column) => column.querySelectorAll('ion-picker-column-option').length),
    turn: async (column: number, value: number) => {
      columns[column]?.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
      await fixture.whenStable();
    },
    confirm: () => {
      // Every confirmation adds to the same list, so the date of a second one stands at index 1.
      element.querySelectorAll('ion-button')[1]?.click();
      return closed;
    },
  };
}

it('gives a day of the month that the user turns to', async () => {
  const picker = await open('month', new Date(2026, 2, 1));
  expect(picker.options()).toEqual([12, 3]);
  // Months count from 0, so 10 is November.
  await picker.turn(0, 10);
  await picker.turn(1, 2024);
  expect(picker.confirm()).toEqual([new Date(2024, 10, 5)]);
});

it('gives a day of the week shown, and leaves out a week that the year lacks', async () => {
  const picker = await open('week', new Date(2026, 11, 28));
  expect(picker.options()).toEqual([53, 3]);
  // The weekday of 1 February is kept. In 2026 that is a Sunday, and the Sunday of week 53 is 3
  // January 2027.
  expect(picker.confirm()).toEqual([new Date(2027, 0, 3)]);
  // 2025 has 52 weeks, so the chosen 53 drops to 52; its 1 February is a Saturday, hence 27
  // December.
  await picker.turn(1, 2025);
  expect(picker.options()).toEqual([52, 3]);
  expect(picker.confirm()[1]).toEqual(new Date(2025, 11, 27));
});

it('offers the year shown, however far the arrows went', async () => {
  // 2010 joins 2024 to 2026, which makes four years.
  expect((await open('week', new Date(2010, 0, 4))).options()).toEqual([52, 4]);
});
