/*
 * Feeds the list with stored rows and replies of the data task, then checks the resulting values,
 * the sums shown and the keyboards offered. The shared rows hold two groups in three rows, with
 * odd values placed where the field must ignore or replace them.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { WtdTimeAccListFormField } from './wtd-time-acc-list-form-field';

/**
 * The sum of "total" has an empty type and so counts as time; "km" is a decimal.
 */
const COLUMNS = `fieldNames="#startgrouped,day,total,#endgrouped,start,end" fieldTypes="text,hidden"
  fieldLabels="Day,Total" sumFieldNames="total,km" sumFieldLabels="Sum,Distance" sumFieldTypes=",decimal"`;
/**
 * Only "over" is required, since the list of flags has no second entry.
 */
const EXTRA = `enableExtraFieldNames="over,rest" enableExtraFieldLabels="Overtime,Rest" enableExtraFieldRequired="true"`;
/**
 * The second row repeats id 1, so its 99:00 and 1 km must not be added: the total is -1.5 + 10 =
 * 8.5. The "far" counts as 0, leaving 7.5 km.
 */
const ROWS = [
  { id: 1, day: 'Mo', total: '-1:30', km: 7.5, start: '07:00', end: 0 },
  { id: 1, day: 'Mo', total: '99:00', km: 1, start: '13:00', end: '17:00' },
  { id: 2, day: 'Di', total: '10:00', km: 'far', start: '07:00' },
];

async function open(stored?: unknown) {
  const form = await TestForm.open(`<field name="list" type="wtdtimeacclist" ${COLUMNS} ${EXTRA}/>`, {
    stored: stored ? { list: stored } : undefined,
  });
  return { form, field: form.field('list', WtdTimeAccListFormField) };
}

it('groups the rows, adds each group once, and keeps what the user adds', async () => {
  const { form, field } = await open([{ day: 'old' }, { over: 2 }, { rest: null }]);
  // The old report row is dropped; the last two stored rows refill the amounts.
  expect(form.values['list']).toEqual([{ over: 2 }, { rest: null }]);
  // An empty reply comes first, to show that the next one replaces it without losing the amounts.
  for (const rows of [[], ROWS]) field.updateValue({ wtdtimeacclist: { wtdtimeacclist: rows } }, false);
  expect(form.values['list']).toEqual([
    { day: 'Mo', total: '-1:30' },
    { sub_10: '07:00', sub_11: '' },
    { sub_10: '13:00', sub_11: '17:00' },
    { day: 'Di', total: '10:00' },
    { sub_10: '07:00', sub_11: '' },
    { sumtotal: 8.5 },
    { sumkm: 7.5 },
    { over: 2 },
    { rest: null },
  ]);
  const { element } = await form.show('list');
  expect([...element.querySelectorAll('dd')].map(({ textContent }) => textContent)).toEqual([
    '08:30',
    '7,50',
  ]);
  // Two groups and three details; sums and amounts are not among these rows.
  expect(element.querySelectorAll('app-row')).toHaveLength(5);
});

it('asks for required amounts, and for the attributes without which it shows nothing', async () => {
  expect((await open()).form.group.valid()).toBe(false);
  await expect(TestForm.open('<field name="list" type="wtdtimeacclist"/>')).rejects.toThrow('"fieldNames"');
});

it('offers a decimal key unless whole numbers are asked for', async () => {
  const types =
    'enableExtraFieldNames="a,b,c" enableExtraFieldLabels="A,B,C" enableExtraFieldTypes="number,decimal"';
  const form = await TestForm.open(`<field name="list" type="wtdtimeacclist" ${COLUMNS} ${types}/>`);
  const { element } = await form.show('list');
  const inputs = [...element.querySelectorAll<HTMLIonInputElement>('ion-input')];
  expect(inputs.map(({ inputmode }) => inputmode)).toEqual(['numeric', 'decimal', undefined]);
});
