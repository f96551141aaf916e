/*
 * Checks how stored values turn into the text of a cell, and how a picked moment gets back into
 * its control. The picker is replaced by one that answers at once with a given date, or with none,
 * and records what it was asked.
 */
import type { TranslateService } from '@ngx-translate/core';
import { formatISO } from 'date-fns';
import { testTexts } from '../../../../testing/texts';
import { Control } from '../../../_services/form-engine/controls/control';
import type { DateTimePickerService, MomentChoice } from '../../date-time-picker/date-time-picker.service';
import { MomentCells } from './moment-cells';

/**
 * Months count from zero, so 11 is December. The 30 seconds are not shown in any cell, but would
 * reveal a stored value that was cut to the minute.
 */
const MORNING = new Date(2024, 11, 24, 8, 15, 30);

let translate: TranslateService;
beforeEach(() => (translate = testTexts()));

function create(picked: Date | undefined) {
  const choices: MomentChoice[] = [];
  const pick = async (choice: MomentChoice) => {
    choices.push(choice);
    return picked;
  };
  return { cells: new MomentCells({ pick } as DateTimePickerService, translate), choices };
}

// An unreadable time shows the same dashes as an empty one, whereas an unreadable date such as
// "soon" stays visible as it is.
it.each([
  ['time', formatISO(MORNING), '08:15', undefined],
  ['time', null, '--:--', undefined],
  ['time', 'later', '--:--', undefined],
  ['date', MORNING.getTime(), '24.12.2024', undefined],
  ['date', null, '', 'TT.MM.YYYY'],
  ['date', 'soon', 'soon', 'TT.MM.YYYY'],
] as const)('shows as %s for %s: "%s"', (presentation, value, text, placeholder) => {
  // This comparison ignores undefined properties, so the rows without a placeholder also match a
  // view that has no such property.
  expect(create(undefined).cells.view(value, presentation)).toEqual({ kind: 'moment', text, placeholder });
});

it('stores what the user picks, as the field reads it', async () => {
  const { cells, choices } = create(MORNING);
  const cell = new Control<unknown>(null);
  await cells.pick(cell, { presentation: 'time', minuteValues: '0,15' });
  // Compared as a moment, because the stored text depends on the time zone of the device that runs
  // the test.
  expect(new Date(String(cell.value))).toEqual(MORNING);
  await cells.pick(cell, { presentation: 'date', isTimestamp: true });
  expect(cell.value).toBe(MORNING.getTime());
  // The second request starts from the moment that the first pick stored as text, which proves
  // that the cell can read its own format.
  expect(choices).toMatchObject([{ moment: undefined, minuteValues: '0,15' }, { moment: MORNING }]);
});

it('keeps the value when the user picks none, and in a finished form', async () => {
  const cell = new Control<unknown>('before');
  expect(await create(undefined).cells.pick(cell, { presentation: 'time' })).toBe(false);
  // A disabled control is turned away before the picker opens, hence the empty list of choices
  // below, although this picker would have given a date.
  cell.disabled = true;
  const { cells, choices } = create(MORNING);
  expect(await cells.pick(cell, { presentation: 'time' })).toBe(false);
  expect([cell.value, choices]).toEqual(['before', []]);
});
