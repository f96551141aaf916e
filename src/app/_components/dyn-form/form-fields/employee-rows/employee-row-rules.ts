/*
 * Tells the general row table how to show and edit the cells of employee rows. A column's type is
 * mapped to a kind of cell, and the kind decides who provides the view: the moments, the field's
 * choices or a plain input. After a choice is committed, its label is written to a companion
 * column that the table itself does not show.
 */
import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { writeCompanions } from '../../rows/choices';
import type { MomentCells } from '../../rows/moment-cells';
import type { CellView, RowAction, TableRules } from '../../rows/table-rules';
import type { EmployeeRowsFormField } from './employee-rows-form-field';
import { LABEL_OF } from './work-choices';

/**
 * The keys of `LABEL_OF` are the choice types, its values the types of the columns that hold their
 * labels.
 */
const KINDS: Readonly<Record<string, CellView['kind']>> = {
  number: 'number',
  integer: 'digits',
  text: 'words',
  time: 'moment',
  date: 'moment',
  ...Object.fromEntries(Object.keys(LABEL_OF).map((type) => [type, 'choice'])),
};

export class EmployeeRowRules implements TableRules {
  readonly columns: readonly Column[];

  constructor(
    private readonly field: EmployeeRowsFormField,
    private readonly isOpen: boolean,
    readonly actions: readonly RowAction[],
    private readonly moments: MomentCells,
    private readonly noChoice: string,
  ) {
    // Label columns follow from a choice, so they get no cell. They remain in `field.columns` and
    // in the rows.
    const companions = Object.values(LABEL_OF);
    this.columns = field.columns.filter(({ type }) => !companions.includes(type));
  }

  kind({ type }: Column): CellView['kind'] {
    // An unlisted type becomes "text", which is not what the type named text gives: that one is
    // "words".
    return KINDS[type] ?? 'text';
  }

  cell(row: ControlGroup, column: Column): CellView {
    const { choices, clearOnFocus } = this.field;
    const kind = this.kind(column);
    const value = row.valueAt(column.name);
    if (kind === 'moment') return this.moments.view(value, column.type === 'date' ? 'date' : 'time');
    if (kind === 'choice') return choices.cell(column.type, value, this.isOpen, this.noChoice);
    // Only the kind "number" names a problem; "digits" has none.
    return { kind, clearOnFocus, problem: kind === 'number' ? 'VALIDATOR.NUMBER' : undefined };
  }

  committed(row: ControlGroup, { name, type }: Column): void {
    const from = this.field.choices.of(type);
    // Searched in the field's columns, because `this.columns` has lost the label columns. It is
    // undefined if the definition has no such column.
    const label = this.field.columns.find((column) => column.type === LABEL_OF[type])?.name;
    writeCompanions(row, { value: row.valueAt(name), from }, { label });
  }

  tapped(row: ControlGroup, { name, type }: Column): void {
    const control = row.get(name);
    // Taps matter only for times and dates; other cells are left alone.
    if (KINDS[type] !== 'moment' || !(control instanceof Control)) return;
    const { minuteValues } = this.field;
    void this.moments.pick(control, { presentation: type === 'date' ? 'date' : 'time', minuteValues });
  }
}
