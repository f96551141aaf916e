/*
 * Runs the workweek field against a fixed present day, because both its first values and the
 * meaning of a typed number depend on today. The cases sit around the turn of the year, where the
 * ISO week and the calendar year disagree.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { WorkweekFormField } from './workweek-form-field';

afterEach(() => vi.useRealTimers());

async function open(today: string, stored?: Record<string, unknown>) {
  // Only the date is faked, so real timers still drive asynchronous work. It must be set before
  // the form opens, as the controls read the clock when they are created.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(today) });
  const form = await TestForm.open('<field name="w" type="workweek" required="true"/>', { stored });
  return { form, field: form.field('w', WorkweekFormField) };
}

/**
 * Takes the month from 1 and gives local midnight.
 */
const monday = (year: number, month: number, day: number) => new Date(year, month - 1, day).getTime();

it('begins with the present week, also at the turn of the year', async () => {
  const { form } = await open('2025-12-29T12:00');
  const wto = new Date(2026, 0, 4, 23, 59, 59, 999).getTime();
  expect(form.values).toMatchObject({ wweeknr: '1', wfrom: monday(2025, 12, 29), wto });
});

// 2025 has 52 ISO weeks, so 53 is refused and the present week's Monday stays; 2026 has 53, so
// only 54 is refused there.
it.each([
  [52, '2025-01-02', monday(2025, 12, 22)],
  [13, '2025-01-02', monday(2025, 3, 24)],
  [53, '2025-01-02', monday(2024, 12, 30)],
  [0, '2025-01-02', monday(2024, 12, 30)],
  [1.5, '2025-01-02', monday(2024, 12, 30)],
  [53, '2026-12-25', monday(2026, 12, 28)],
  [54, '2026-12-25', monday(2026, 12, 21)],
  // Still in the week year of 2026.
  [53, '2027-01-02', monday(2026, 12, 28)],
])('takes the typed week %s on %s as one of this year', async (week, today, start) => {
  const { form, field } = await open(`${today}T12:00`);
  field.weekNrControl.set(week);
  field.weekNumberChanged();
  // A refused number stays in its control as typed.
  expect(form.values).toMatchObject({ wweeknr: week, wfrom: start });
});

it.each([
  [new Date(2024, 11, 31), 1, monday(2024, 12, 30)],
  [new Date(2026, 11, 31), 53, monday(2026, 12, 28)],
])('takes the whole week of a picked day', async (day, wweeknr, wfrom) => {
  const { form, field } = await open('2025-01-02T12:00');
  field.pick(day);
  expect(form.values).toMatchObject({ wweeknr, wfrom });
});

it('tells the form for which week it counts, whenever that is set', async () => {
  const stored = { wweeknr: 7, wfrom: monday(2024, 2, 12), wto: monday(2024, 2, 18) };
  const { form, field } = await open('2025-01-02T12:00', stored);
  const times: number[] = [];
  const { fixture, settled } = await form.show('w');
  fixture.componentInstance.referenceTimeChanged.subscribe((time) => times.push(time));
  // The values are the same, yet the week is reported again.
  field.updateValue(form.values, false);
  await settled();
  field.pick(new Date(2025, 0, 8));
  await settled();
  expect(times).toEqual([stored.wfrom, monday(2025, 1, 6)]);
});
