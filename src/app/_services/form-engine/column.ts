import type { XmlElement } from '../../_util/functions/xml-element';

/** A column of a field with rows. Two of one name share the control of the later one. */
export interface Column {
  /** Hidden columns count, too. */
  readonly index: number;
  /** Of the control in each row. */
  readonly name: string;
  /** As the definition writes it, such as "mat.name": where the first value comes from. */
  readonly source: string;
  /** What the field does with the cells; a type that it does not know is text. */
  readonly type: string;
  readonly label: string;
  readonly alignment: string;
  readonly required: boolean;
  readonly width: string | undefined;
}

/** A column for definitions that do not say theirs. */
export type DefaultColumn = readonly [
  name: string,
  type: string,
  label: string,
  alignment?: string,
  required?: boolean,
];

interface Options {
  /** The attributes are called "fieldNames", "fieldTypes" and so on. */
  list?: string;
  /** What names begin with that come from elsewhere, such as "mat.". */
  origins?: readonly string[];
}

/** Columns of which the definition has no say. */
export function fixedColumns(columns: readonly DefaultColumn[]): Column[] {
  return columns.map(fixedColumn);
}

export function fixedColumn(
  [name, type, label, alignment = '', required = false]: DefaultColumn,
  index = 0,
): Column {
  return { index, name, source: name, type, label, alignment, required, width: undefined };
}

/**
 * Reads the columns from comma-separated lists of a field's definition. Each list that is missing is that of the defaults,
 * whatever the others say. Further lists are read by `index`.
 */
export function readColumns(
  element: XmlElement,
  defaults: readonly DefaultColumn[],
  { list = 'field', origins = [] }: Options = {},
): Column[] {
  const read = (ending: string, position: 0 | 1 | 2 | 3 | 4) => {
    const written = element.list(list + ending);
    return written.length ? written : defaults.map((column) => String(column[position] ?? ''));
  };
  const names = read('Names', 0);
  const types = read('Types', 1);
  const labels = read('Labels', 2);
  const alignments = read('Alignments', 3);
  const required = read('Required', 4);
  const widths = element.list(`${list}Width`);
  return names.map((source, index) => {
    const origin = origins.find((prefix) => source.startsWith(prefix)) ?? '';
    return {
      index,
      name: source.slice(origin.length),
      source,
      type: types[index] ?? '',
      label: labels[index] ?? '',
      alignment: alignments[index] ?? '',
      required: required[index] === 'true',
      width: widths[index] || undefined,
    };
  });
}

const PLAINTEXT = 'plaintext#';

/** "EUR" for a column of the type "plaintext#EUR", which shows it in each row. */
export function plainTextOf({ type }: Pick<Column, 'type'>): string | undefined {
  return type.startsWith(PLAINTEXT) ? type.slice(PLAINTEXT.length) : undefined;
}
