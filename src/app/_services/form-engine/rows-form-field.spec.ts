/*
 * Checks two building blocks of fields with rows: how `readColumns` merges a definition's lists
 * with default columns, and how `storedRows` pairs the rows of a device with stored ones. Both
 * work without a field, on parsed XML and on plain control groups.
 */
import { toText } from '../../_util/functions/values';
import { XmlElement } from '../../_util/functions/xml-element';
import { readColumns } from './column';
import { Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import type { Values } from './controls/control-node';
import { storedRows } from './stored-rows';

it.each([
  ['fieldNames="mat.id,note"', ['id:label', 'note:mat.id']],
  ['fieldTypes="number"', ['extid:number', 'name:']],
  ['fieldNames="a,b,c" fieldTypes=",text"', ['a:', 'b:text', 'c:']],
])('reads the columns of %s, each list by itself', (attributes, expected) => {
  // A list that is given replaces the default list as a whole: `fieldTypes="number"` leaves the
  // second column without a type, not with its default "mat.id".
  const element = XmlElement.parse(`<field ${attributes}/>`);
  const columns = readColumns(
    element,
    [
      ['mat.extid', 'label', 'No.', 'right'],
      ['name', 'mat.id', 'Name', 'left', true],
    ],
    { origins: ['mat.'] },
  );
  expect(columns.map(({ name, type }) => `${name}:${type}`)).toEqual(expected);
  expect(columns[1]).toMatchObject({ index: 1, alignment: 'left', required: true, width: undefined });
});

it('gives each row of the device at most one stored row, equal ones in their order', () => {
  const row = (id: number | undefined, extid: string) =>
    new ControlGroup([
      ['id', new Control(id)],
      ['extid', new Control(extid)],
    ]);
  const rows = [row(undefined, 'RC'), row(1, 'RC'), row(undefined, 'RC'), row(2, 'RC')];
  const stored = [
    { extid: 'RC', amount: 4 },
    { id: '1', amount: 5 },
    { id: 3, extid: 'RC', amount: 6 },
  ];
  const amounts = (...keysOf: Parameters<typeof storedRows>[2][]) => {
    const pairs = storedRows(rows, stored, ...keysOf);
    return rows.map((each) => pairs.get(each)?.['amount']);
  };
  const byId = ({ id }: Values) => toText(id) || undefined;
  const byType = ({ extid }: Values) => toText(extid);
  // Ids are compared as text, so 1 finds "1".
  expect(amounts(byId)).toEqual([undefined, 5, undefined, undefined]);
  // The second key sees only what the first has left: the rows without id get 4 and 6, and nothing
  // remains for id 2.
  expect(amounts(byId, byType)).toEqual([4, 5, 6, undefined]);
  // As a single key, id 3 hides the type of its stored row, so the third row gets nothing.
  expect(amounts((values) => byId(values) ?? `type ${byType(values)}`)).toEqual([4, 5, undefined, undefined]);
});
