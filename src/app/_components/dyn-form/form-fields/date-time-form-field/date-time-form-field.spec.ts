/*
 * Checks how date and time fields turn text into a timestamp, round minutes, take over picked
 * moments and limit the years on offer. The clock stands still at one morning in December 2024, on
 * which the expected times and years rest. The last test covers several fields that share a name,
 * for dates and approvals alike.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { DateTimePickerService, MomentChoice } from '../../../date-time-picker/date-time-picker.service';
import { ApproveFormField } from '../approve-form-field/approve-form-field';
import { DateTimeFormField } from './date-time-form-field';

beforeEach(() => {
  // Only Date is faked, so timers still run and awaiting the view works. Months count from 0, so
  // 11 is December.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 11, 24, 8, 15, 30) });
});
afterEach(() => {
  vi.useRealTimers();
});

const at = (...parts: [number, number, number?, number?, number?]) =>
  new Date(...(parts as [number, number])).getTime();

// Parts that the text lacks are filled in: a time gets today's date with zero seconds, a month its
// first day, a year 1 January. Text with more than the pattern, such as a time after a date, gives
// null. The stored timestamp 1 is ignored in favour of the text.
it.each([
  ['date', '24.12.2024', at(2024, 11, 24)],
  ['readonlydate', '24.12.2024', at(2024, 11, 24)],
  ['time', '08:15', at(2024, 11, 24, 8, 15)],
  ['month', 'December 2024', at(2024, 11, 1)],
  ['date-time', '24.12.2024 08:15', at(2024, 11, 24, 8, 15)],
  ['time-date', '08:15 24.12.2024', at(2024, 11, 24, 8, 15)],
  ['year', '2024', at(2024, 0, 1)],
  ['date', '24.12.2024 08:15', null],
  ['date', '', null],
])('of the type %s stores "%s" with its time', async (type, text, time) => {
  const form = await TestForm.open(`<field type="${type}" name="a"/>`, { stored: { a: text, a_clean: 1 } });
  expect(form.values).toMatchObject({ a: text, a_clean: time });
});

// Of 0, 15, 30 and 45, minute 7 is nearer to 0 and 8 nearer to 15, while 53 is nearer to the next
// full hour, which wraps at midnight. At 10:15 with 0 and 30 the tie goes down. Text that is no
// time, or minutes that are no numbers, leave the value alone.
it.each([
  ['0,15,30,45', '08:07', '08:00'],
  ['0,15,30,45', '08:08', '08:15'],
  ['0,15,30,45', '08:53', '09:00'],
  ['0,15,30,45', '23:53', '00:00'],
  ['0,30', '10:15', '10:00'],
  ['0,30', '', ''],
  ['0,30', 'later', 'later'],
  ['x', '10:15', '10:15'],
])('moves to the minutes %s the time "%s": "%s"', async (minutes, time, expected) => {
  const field = `minuteValues="${minutes}" name="a"`;
  const form = await TestForm.open(`<field type="time" defValue="${time}" ${field}/>`);
  expect(form.values).toMatchObject({ a: expected });
  // The same rounding must hold for a value set later, not just for the default.
  form.field('a', DateTimeFormField).updateValue({ a: time }, false);
  expect(form.values).toMatchObject({ a: expected });
});

it('takes the picked moment, and its text again after the next change', async () => {
  const choices: MomentChoice[] = [];
  const picked = new Date(2025, 2, 5, 9, 30);
  const pick = async (choice: MomentChoice) => {
    choices.push(choice);
    return picked;
  };
  const form = await TestForm.open('<field type="month" name="a" allowNrOfYearsInFuture="2"/>', {
    providers: [{ provide: DateTimePickerService, useValue: { pick } }],
  });
  const { element, settled } = await form.show('a');
  element.querySelector('button')?.click();
  await settled();
  expect(choices).toMatchObject([{ presentation: 'month', moment: undefined, maxYear: 2026 }]);
  // The timestamp keeps day and time of the pick, 5 March 09:30, though the text names only the
  // month.
  expect(form.values).toMatchObject({ a: 'March 2025', a_clean: picked.getTime() });
  expect(element.textContent).toContain('März 2025');
  // Setting the same text again drops the picked precision: the timestamp falls back to 1 March at
  // midnight.
  form.field('a', DateTimeFormField).updateValue({ a: 'March 2025' }, false);
  expect(form.values).toMatchObject({ a_clean: at(2025, 2, 1) });
});

// An absent or unreadable number means one year ahead, an empty one none.
it.each([
  ['', 2025],
  ['allowNrOfYearsInFuture="0"', 2024],
  ['allowNrOfYearsInFuture=""', 2024],
  ['allowNrOfYearsInFuture="many"', 2025],
])('offers with "%s" the years up to %i', async (attribute, expected) => {
  const form = await TestForm.open(`<field type="date" name="a" ${attribute}/>`);
  expect(2024 + form.field('a', DateTimeFormField).allowNrOfYearsInFuture).toBe(expected);
});

// The type readonlydate keeps its button enabled, whereas the attribute readOnly turns it off.
it.each([
  ['type="readonlydate"', {}, false],
  ['type="date" readOnly="true"', {}, true],
  ['type="date"', { isFormFinished: true }, true],
])('%s with %o has a button that is off: %s', async (attributes, inputs, isOff) => {
  const form = await TestForm.open(`<field name="a" ${attributes}/>`);
  const { element } = await form.show('a', inputs);
  expect(element.querySelector('button')?.disabled).toBe(isOff);
});

it('stores what is entered in any of several fields of one name, of which one is shown at a time', async () => {
  const field = (type: string) =>
    ['hiddenIf', 'hiddenIfNot']
      .map((when) => `<field type="${type}" name="${type}" ${when}="kind"/>`)
      .join('');
  const form = await TestForm.open(`<field type="text" name="kind"/>${field('date')}${field('approve')}`);
  // The first entry is the text field that decides which of each pair is hidden.
  const [, first, second, ...approvals] = form.fields;
  const moment = new Date('2025-03-05T10:00');
  for (const date of [first, second]) {
    if (date instanceof DateTimeFormField) date.setMoment(moment);
    expect(form.values).toMatchObject({ date: '05.03.2025', date_clean: moment.getTime() });
    // The moment moves from 10:00 to 12:00, so the second round passes only if the second field's
    // own timestamp is stored.
    moment.setHours(12);
  }
  for (const [index, approval] of approvals.entries()) {
    if (approval instanceof ApproveFormField) approval.valueSelected(index === 0);
    // The first approval stores true and the second false, so a value left over from the first
    // would show.
    expect(form.values).toMatchObject({ sysarapprove: [{ approveState: index === 0 }, {}] });
  }
});
