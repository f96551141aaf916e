/*
 * Tests the table field from its XML definition to the calculated values and the rendered
 * elements. Small helpers write the XML, and `open` builds a form around one table named "t", with
 * stored values if given. Most of the tests work on the model alone; those about deletion,
 * summary, inputs and borders also render the field.
 */
import { TestForm } from '../../../../../testing/form-fields';
import { ShownAlerts } from '../../../../../testing/shown-alerts';
import { AlertPresenter } from '../../../../_services/alert/alert-presenter';
import { layOut } from '../../rows/table-layout';
import { TableFieldRules } from './table-field-rules';
import { TableFormField } from './table-form-field';

/**
 * The heading is the name in capitals, so "qty" is headed "QTY".
 */
const column = (name: string, content: string, footer = '') =>
  `<col name="${name}"><header><label>${name.toUpperCase()}</label></header>${content}${footer}</col>`;
/**
 * The order of the fields matters: the first one fills "{1}", the second one "{2}".
 */
const formula = (equation: string, ...fields: string[]) =>
  `<equation>${equation}</equation>${fields.map((name) => `<equationFields>${name}</equationFields>`).join('')}`;
const row = (...values: string[]) =>
  `<row>${values.map((value) => `<cell><value>${value}</value></cell>`).join('')}</row>`;

/**
 * A parts list in which the total of a row is amount times price. Only the amount is required, and
 * only the last column is summed in the footer.
 */
const PARTS =
  column('part', '<content type="text"/>', '<footer><label>Sum</label></footer>') +
  column('qty', '<content type="decimal"><required>true</required></content>') +
  column('price', '<content type="decimal" unit="CHF"/>') +
  column(
    'total',
    `<content type="formular">${formula('{1}*{2}', 'qty', 'price')}</content>`,
    '<footer type="sum"/>',
  );

/**
 * Replaced by each `open`, so a test finds only the alerts of its own form.
 */
let alerts: ShownAlerts;

/**
 * Stored values are given for the table alone and put under its name here. Leaving them out means
 * a form without stored values, which is not the same as an empty table.
 */
async function open(columns: string, more = '', stored?: unknown, attributes = '') {
  alerts = new ShownAlerts();
  const form = await TestForm.open(
    `<field type="table" name="t" label="Parts" ${attributes}><colgroup>${columns}</colgroup>${more}</field>`,
    {
      stored: stored === undefined ? undefined : { t: stored },
      providers: [{ provide: AlertPresenter, useValue: alerts }],
    },
  );
  return { form, table: form.field('t', TableFormField) };
}

// Follows the sums through changes of the rows. 3 * 2,5 gives 7.5, and the row without amounts
// counts as 0.
it('calculates each row and the sums, whatever rows there are', async () => {
  const { form, table } = await open(PARTS, `${row('Filter', '3', '2,5')}${row('Hose')}<template/>`);
  expect(form.values['t']).toEqual({
    header: { part: 'PART', qty: 'QTY', price: 'PRICE', total: 'TOTAL' },
    rows: [
      { part: 'Filter', qty: '3', price: '2,5', total: 7.5 },
      { part: 'Hose', qty: null, price: null, total: 0 },
    ],
    footer: { part: 'Sum', qty: null, price: null, total: 7.5 },
  });
  // The second row lacks its required amount.
  expect(form.group.valid()).toBe(false);
  table.rows[1]?.patch({ qty: '2', price: '1' });
  table.addNewRow();
  table.rows[2]?.patch({ qty: '1', price: '0.1' });
  // 7.5 from the first row, 2 * 1 from the second and 1 * 0.1 from the new one make 9.6, which
  // shows that an added row takes part in formulas and sums.
  expect([table.footerGroup.valueAt('total'), form.group.valid()]).toEqual([9.6, true]);
  // Later rows move up, so deleting index 0 again and again empties the table. The sum goes to 2.1
  // and at last to 0, not to an empty value.
  table.deleteRow(0);
  expect(table.footerGroup.valueAt('total')).toBe(2.1);
  table.deleteRow(0);
  table.deleteRow(0);
  expect(table.footerGroup.valueAt('total')).toBe(0);
});

it('has room for an amount that is calculated while the user types', async () => {
  const { table } = await open(PARTS, row('Filter'));
  const rules = new TableFieldRules(table, [], false);
  const { tracks } = layOut(rules, table.rows, { width: 320, rem: 16 }, { isOpen: true });
  // The tracks stand in the order of the columns: the second is the amount, the fourth the total.
  // Equal widths show that a formula gets the room of a decimal input.
  const [, amount, , total] = tracks.split(' ');
  expect(total).toBe(amount);
});

// The column "a" holds "2,5". Times 1,5 that is 3.75, and a field that names no column counts as
// 0. With the magnitude 1, 2.5 is rounded to 3 and -2.5 to -2, so halves go up. An equation that
// is not accepted leaves the value undefined.
it.each([
  ['{1}+{1}', 100, undefined],
  ['{1}*1,5', 100, 3.75],
  ['{1}*{2}', 100, 0],
  ['{1}', 1, 3],
  ['0-{1}', 1, -2],
  ['{1}/7,5', 1000, 0.333],
  ['{1}+alert(1)', 100, undefined],
])('calculates %s with the magnitude %i', async (equation, magnitude, expected) => {
  const content = `<content type="formular">${formula(equation, 'a', 'no column')}
    <equationMagnitude>${magnitude}</equationMagnitude></content>`;
  const { table } = await open(column('a', '<content type="text"/>') + column('b', content), row('2,5'));
  expect(table.rows[0]?.valueAt('b')).toBe(expected);
});

// With a template the stored rows count alone: neither "Filter" nor the four default rows remain.
// The entry that is no row becomes an empty one. Stored totals are calculated again, so 99 becomes
// 1 * 2 and the footer 2, while "kept" stays because its column has no sum.
it('replaces the rows of the definition by the stored ones when there may be others', async () => {
  const rows = [{ part: 'a', qty: '1', price: '2', total: 99 }, { part: 'b' }, 'no row'];
  const { table } = await open(
    PARTS,
    `${row('Filter')}<template><defaultElements>4</defaultElements></template>`,
    {
      rows,
      footer: { total: 1, qty: 'kept' },
    },
  );
  expect(table.rows.map((stored) => [stored.valueAt('part'), stored.valueAt('total')])).toEqual([
    ['a', 2],
    ['b', 0],
    [null, 0],
  ]);
  expect(table.footerGroup.raw()).toMatchObject({ total: 2, qty: 'kept' });
});

// Without a template the definition decides how many rows there are, so the third stored row is
// dropped. Plain texts and labels keep what the definition says, and the empty second row leaves
// "5" as it was. The fourth cell has no column and is ignored.
it('puts stored values into the rows of the definition by their places', async () => {
  const columns =
    column('a', '<content type="text"/>') +
    column('b', '<content type="plaintext"/>') +
    column('c', '<content type="label"><label>fixed</label></content>');
  const stored = { rows: [{ a: 'x', b: 'x', c: 'x' }, {}, { a: 'surplus' }] };
  const { table } = await open(columns, row('1', '2', '3', '4') + row('5'), stored);
  expect(table.rowsArray.raw()).toEqual([
    { a: 'x', b: '2', c: 'fixed' },
    { a: '5', b: null, c: 'fixed' },
  ]);
});

it('is incomplete without rows when it is required', async () => {
  const { form, table } = await open(
    column('a', '<content type="text"/>'),
    '<template/>',
    undefined,
    'required="true"',
  );
  expect([form.group.valid(), table.label]).toEqual([false, 'Parts *']);
  table.addNewRow();
  expect(form.group.valid()).toBe(true);
});

// Cells are matched with columns before the nameless one is left out. Otherwise "lost" would slip
// into column "a". The content has no type either, so its cell shows the problem instead of the
// value.
it('leaves out a column without a name, and says so', async () => {
  const { form, table } = await open(`<col/>${column('a', '<content/>')}`, row('lost', 'kept'));
  expect(table.rowsArray.raw()).toEqual([{ a: 'kept' }]);
  expect(form.logger.lines.filter(({ level }) => level === 'error')).toHaveLength(1);
  const { element } = await form.show('t');
  expect(element.querySelector('app-row')?.textContent.trim()).toBe('unknown cell type: a -');
});

it('lets rows be added and deleted within their limits', async () => {
  const { form } = await open(
    PARTS,
    '<template><minElements>1</minElements><maxElements>2</maxElements><defaultElements>1</defaultElements></template>',
  );
  const { element, settled } = await form.show('t', { showValidationErrors: true });
  const bins = () => element.querySelectorAll('app-row button');
  const add = element.querySelector('ion-button');
  // One row is the minimum, so there is no bin yet. The one message belongs to the empty required
  // amount.
  expect([bins().length, element.querySelectorAll('small').length]).toEqual([0, 1]);
  add?.dispatchEvent(new Event('click'));
  await settled();
  // Two rows are above the minimum, which brings both bins, and at the maximum, which disables
  // adding.
  expect([bins().length, Reflect.get(add ?? {}, 'disabled')]).toEqual([2, true]);
  bins()[0]?.dispatchEvent(new Event('click'));
  // Deleting asks first, so the tap is tried again until the alert is there.
  await vi.waitFor(() => alerts.tap('Löschen'));
  await settled();
  expect(bins()).toHaveLength(0);
  // A finished form offers neither adding nor deleting, although the template would allow it.
  const finished = await form.show('t', { isFormFinished: true });
  expect(finished.element.querySelectorAll('ion-button, app-row button')).toHaveLength(0);
  expect(finished.element.querySelector('input')?.readOnly).toBe(true);
});

it('shows a decimal comma of the definition in a number input, and keeps it until something is typed', async () => {
  const { form } = await open(column('a', '<content type="decimal"/>'), row('2,5'));
  const { element } = await form.show('t');
  const input = element.querySelector('input');
  // A number input takes only a decimal point, so the comma is converted for display. The control
  // keeps "2,5" until an input event arrives, so merely opening the form changes nothing.
  expect([input?.value, form.group.valueAt('t.rows.0.a')]).toEqual(['2.5', '2,5']);
  if (input) input.value = '3.5';
  input?.dispatchEvent(new Event('input'));
  expect(form.group.valueAt('t.rows.0.a')).toBe('3.5');
});

// Two of the three rows have a value in the required column. When no row has one, the table itself
// is gone too.
it.each([
  [['x', '', 'y'], 2],
  [['', ''], 0],
])('shows of the rows %j in the summary %i', async (values, count) => {
  const { form } = await open(
    '<col name="a" requiredForPreview="true"><content type="text"/></col>',
    values.map((value) => row(value)).join(''),
  );
  const { element } = await form.show('t', { isPreview: true });
  expect(element.querySelectorAll('app-row:not(.sum)')).toHaveLength(count);
  expect(element.querySelectorAll('[role=table]')).toHaveLength(count ? 1 : 0);
});

// Red goes to all sides first and green then overrides the left one. The color for the top carries
// a second declaration and is not applied, so the top stays red and no position is set.
it('draws borders in their order, and nothing but borders', async () => {
  const border = (side: string, color: string) =>
    `<borders><side>${side}</side><color>${color}</color></borders>`;
  const { form } = await open(
    column('a', '<content type="text"/>'),
    `<style><align>right</align>${border('all', 'red')}${border('top', 'blue; position: fixed')}${border('left', 'green')}</style>`,
  );
  const { element } = await form.show('t');
  const style = element.querySelector<HTMLElement>('[role=table]')?.style;
  expect([style?.textAlign, style?.borderTopColor, style?.borderLeftColor, style?.position]).toEqual([
    'right',
    'red',
    'green',
    '',
  ]);
});
