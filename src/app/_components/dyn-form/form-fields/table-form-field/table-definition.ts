/*
 * Turns the XML definition of a table into plain objects: columns with their content and footer
 * cells, the template for adding rows, and styles. Many settings that are absent or unreadable get
 * their default here. An unknown cell type does not throw but becomes a text in `problem`, which
 * the table shows in the cell. The readers build on `textIn`, for which an empty text is an absent
 * one.
 */
import { convertStringBool } from '../../../../_util/functions/convert-string-bool';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { CellStyle } from '../../rows/cell-style';
import type { CellView } from '../../rows/table-rules';

/** Kinds of cells into which the user types. */
const TYPED_KINDS = new Map<string | undefined, CellView['kind']>([
  ['text', 'words'],
  ['textarea', 'words'],
  ['number', 'digits'],
  ['decimal', 'number'],
]);

/**
 * These take no typing, so their `kind` stays absent, yet they are known. Without this set a sum
 * or a label would be reported as an unknown type.
 */
const SHOWN_KINDS = new Set<string | undefined>(['formular', 'sum', 'plaintext', 'label']);

/** More would keep the app from doing anything else. */
const MOST_DEFAULT_ROWS = 1000;

/**
 * The magnitude sets the rounding of the result: 100 keeps two decimals and 1000 keeps three, so
 * 2.5 / 7.5 becomes 0.333 with 1000.
 */
export interface TableFormulaDefinition {
  equation: string | undefined;
  equationMagnitude: number;
  /** The names of the columns whose values stand in the places of "{1}", "{2}" … */
  equationFields: readonly string[];
}

export interface TableCellDefinition {
  readonly type: string | undefined;
  /** Absent for what is only shown. */
  readonly kind: CellView['kind'] | undefined;
  /** Stands in place of the value while the form is edited. */
  readonly problem: string | undefined;
  readonly label: string | undefined;
  readonly unit: string | undefined;
  readonly placeholder: string | undefined;
  readonly helperText: string | undefined;
  readonly clearOnFocus: boolean;
  readonly style: CellStyle;
  readonly required: boolean;
  readonly formular: TableFormulaDefinition;
}

export interface TableColumnDefinition {
  /** Of the control in each row. */
  readonly name: string;
  readonly heading: string | undefined;
  readonly headingStyle: CellStyle;
  readonly width: string | undefined;
  readonly content: TableCellDefinition;
  readonly footer: TableCellDefinition;
  /** The summary leaves out the rows without a value in this column. */
  readonly requiredForPreview: boolean;
}

/** Lets the user add and delete rows. */
export interface TableRowTemplate {
  readonly addIcon: string;
  readonly defaultElements: number;
  readonly minElements: number;
  readonly maxElements: number;
}

/**
 * Only the footer has a default type. A column without a footer therefore gets an empty label
 * there, while content without a type ends up with a `problem`. A missing name becomes an empty
 * one, by which TableFormField recognises the columns it has to leave out.
 */
export function readColumn(column: XmlElement): TableColumnDefinition {
  const header = column.child('header');
  const name = column.attribute('name') ?? '';
  return {
    name,
    heading: textIn(header, 'label'),
    headingStyle: readStyle(header),
    width: column.attribute('width'),
    content: readCell(name, column.child('content')),
    footer: readCell(name, column.child('footer'), 'label'),
    requiredForPreview: column.flag('requiredForPreview'),
  };
}

/**
 * An empty template element is enough to let rows be added: it starts with no rows, needs none and
 * allows ten. Without the element the result is undefined, and the rows stay those of the
 * definition. A default of 5000 rows is cut to 1000.
 */
export function readTemplate(template: XmlElement | undefined): TableRowTemplate | undefined {
  return (
    template && {
      addIcon: textIn(template, 'addIcon') ?? 'add',
      defaultElements: Math.min(numberIn(template, 'defaultElements', 0), MOST_DEFAULT_ROWS),
      minElements: numberIn(template, 'minElements', 0),
      maxElements: numberIn(template, 'maxElements', 10),
    }
  );
}

/** Of what stands inside the element. */
export function readStyle(element: XmlElement | undefined): CellStyle {
  const style = element?.child('style');
  const align = textIn(style, 'align');
  // An alignment other than center or right falls back to left. Borders keep the order of the
  // definition, as a later one overrides an earlier one on the same side.
  return {
    align: align === 'center' || align === 'right' ? align : 'left',
    borders: (style?.children('borders') ?? []).map((border) => ({
      color: textIn(border, 'color') ?? 'black',
      style: textIn(border, 'style') ?? 'solid',
      width: textIn(border, 'width') ?? '1px',
      side: textIn(border, 'side') ?? 'all',
    })),
  };
}

export function textIn(element: XmlElement | undefined, name: string): string | undefined {
  // Uses `||` so that an empty element counts as absent and the defaults that callers add with
  // `??` apply to it.
  return element?.child(name)?.text || undefined;
}

/**
 * Also works without a cell: texts are then absent, flags get what an absent text converts to, and
 * the style is aligned left without borders.
 */
function readCell(name: string, cell: XmlElement | undefined, defaultType?: string): TableCellDefinition {
  const type = cell?.attribute('type') ?? defaultType;
  return {
    type,
    kind: TYPED_KINDS.get(type),
    problem:
      TYPED_KINDS.has(type) || SHOWN_KINDS.has(type)
        ? undefined
        : `unknown cell type: ${name} - ${type ?? ''}`,
    label: textIn(cell, 'label'),
    unit: cell?.attribute('unit'),
    placeholder: textIn(cell, 'placeholder'),
    helperText: textIn(cell, 'helperText'),
    clearOnFocus: convertStringBool(textIn(cell, 'clearOnFocus')),
    required: convertStringBool(textIn(cell, 'required')),
    formular: {
      equation: textIn(cell, 'equation'),
      equationMagnitude: numberIn(cell, 'equationMagnitude', 100),
      equationFields: (cell?.children('equationFields') ?? []).map(({ text }) => text),
    },
    style: readStyle(cell),
  };
}

function numberIn(element: XmlElement | undefined, name: string, defaultValue: number): number {
  // An absent text becomes NaN and so leads to the default, as does one that Number cannot read:
  // "2,5" with its comma is not taken as 2.5. Negative numbers pass.
  const number = Number(textIn(element, name) ?? NaN);
  return Number.isFinite(number) ? number : defaultValue;
}
