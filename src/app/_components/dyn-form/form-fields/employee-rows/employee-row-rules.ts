import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { Choices, writeCompanions } from '../../rows/choices';
import type { MomentCells } from '../../rows/moment-cells';
import type { CellView, RowAction, TableRules } from '../../rows/table-rules';
import { EmployeeRowsFormField, LABEL_OF } from './employee-rows-form-field';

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
    private readonly choices: Choices,
    private readonly moments: MomentCells,
    private readonly noChoice: string,
  ) {
    const companions = Object.values(LABEL_OF);
    this.columns = field.columns.filter(({ type }) => !companions.includes(type));
  }

  kind({ type }: Column): CellView['kind'] {
    return KINDS[type] ?? 'text';
  }

  cell(row: ControlGroup, column: Column): CellView {
    const { clearOnFocus } = this.field;
    const kind = this.kind(column);
    const value = row.valueAt(column.name);
    if (kind === 'moment') return this.moments.view(value, column.type === 'date' ? 'date' : 'time');
    if (kind === 'choice') return this.choiceOf(column, value);
    return { kind, clearOnFocus, problem: kind === 'number' ? 'VALIDATOR.NUMBER' : undefined };
  }

  committed(row: ControlGroup, { name, type }: Column): void {
    const from = this.field.choices.get(type)?.();
    const label = this.field.columns.find((column) => column.type === LABEL_OF[type])?.name;
    if (from) writeCompanions(row, { value: row.valueAt(name), from }, { label });
  }

  tapped(row: ControlGroup, { name, type }: Column): void {
    const control = row.get(name);
    if (KINDS[type] !== 'moment' || !(control instanceof Control)) return;
    const { minuteValues } = this.field;
    void this.moments.pick(control, { presentation: type === 'date' ? 'date' : 'time', minuteValues });
  }

  private choiceOf({ type }: Column, value: unknown): CellView {
    if (!this.isOpen) return { kind: 'text', text: this.labelOf(type, value) };
    const options = this.field.choices.get(type)?.() ?? [];
    if (options.length) return { kind: 'choice', options };
    return { kind: 'choice', options: [{ value: toText(value), label: this.noChoice, isDisabled: true }] };
  }

  /** Also of what is not offered any more. */
  private labelOf(type: string, value: unknown): string {
    if (type === 'selectworktype') return this.choices.worktypeForId(value);
    return type === 'selectprocessstep'
      ? this.choices.processstepForId(value)
      : this.choices.activityTypeForId(value);
  }
}
