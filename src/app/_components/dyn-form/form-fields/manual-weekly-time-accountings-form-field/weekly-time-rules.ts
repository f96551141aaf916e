import type { Column } from '../../../../_services/form-engine/column';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { toText } from '../../../../_util/functions/values';
import { NO_CHOICE, writeCompanions } from '../../rows/choices';
import type { MomentCells } from '../../rows/moment-cells';
import type { CellView, Choice, TableRules } from '../../rows/table-rules';
import { cellRules, columnOf, WeekBlock, WeekLine, WeekPart, WeekRules } from '../week/week-rules';
import {
  type CellField,
  type ManualWeeklyTimeAccountingsFormField,
  WEEK_LABEL_OF,
} from './manual-weekly-time-accountings-form-field';

const UNSEEN = new Set(['hidden', ...WEEK_LABEL_OF.values()]);

/** What the view knows and the definition does not. */
export interface WeekSurroundings {
  readonly isOpen: boolean;
  readonly isPreview: boolean;
  readonly moments: MomentCells;
  /** Finished texts for an empty list, and for having chosen nothing. */
  readonly noChoice: string;
  readonly noSelection: string;
  /** Lets the user pick a job for a row. */
  readonly pickJob: (row: ControlGroup, field: Column) => void;
}

/** Which inputs each type of cell field has. */
export class WeeklyTimeRules implements WeekRules {
  readonly blocks: readonly WeekBlock[];
  readonly rowBlocks: readonly WeekBlock[];

  constructor(
    private readonly field: ManualWeeklyTimeAccountingsFormField,
    private readonly around: WeekSurroundings,
  ) {
    this.blocks = field.cellFieldMatrix.map((cell) => this.blockOf(cell));
    this.rowBlocks = around.isPreview
      ? []
      : field.rowFieldMatrix.map((rowField) => ({ lines: [{ parts: [this.rowPart(rowField)] }] }));
  }

  nameOf(row: ControlGroup): string {
    return toText(row.valueAt('employee'));
  }

  private blockOf(cell: CellField): WeekBlock {
    if (cell.type === 'separator') return { lines: [], height: Number(cell.label) || 0 };
    return { lines: this.linesOf(cell) };
  }

  private linesOf(cell: CellField): readonly WeekLine[] {
    const { name, type, label, unit } = cell;
    const labels = label.split(';');
    const [first = '', second = ''] = labels;
    if (UNSEEN.has(type)) return [];
    switch (type) {
      case 'fromto':
        return [{ parts: this.range(name, labels) }];
      case 'badweather': {
        const [, , ...captions] = labels;
        const [from, to, hours] = this.range(name, captions);
        return [
          { parts: [this.box(`${name}_allday`, first), this.box(`${name}_parttime`, second)] },
          {
            parts: [from, to, { ...hours, isCaptionAsWritten: true }],
            isShown: (day) => day.valueAt(`${name}_parttime`) === true,
          },
        ];
      }
      case 'workingtime':
        return [
          { parts: [this.number(`${name}_hours`, first, unit), this.box(`${name}_badweather`, second)] },
        ];
      case 'drivenkm':
        return [{ parts: [this.number(`${name}_km`, first, unit), this.box(`${name}_private`, second)] }];
      case 'hourlyabsence':
        return [{ parts: [this.number(`${name}_hours`, first, unit), this.absence(cell)] }];
      case 'remainingabsence':
        return [{ parts: [{ ...this.absence(cell), caption: label }] }];
      case 'doublenumber':
      case 'doublecheckbox': {
        const units = unit.split(';');
        const parts = name
          .split(';')
          .slice(0, 2)
          .map((each, index) => {
            const text = labels[index] ?? '';
            return type === 'doublecheckbox'
              ? this.box(each, text, units[index])
              : { ...this.number(each, text, units[index]), caption: text };
          });
        return [{ parts }];
      }
      case 'checkbox':
        return [{ parts: [this.box(name, label, unit)] }];
      case 'number':
        return [{ parts: [this.number(name, label, unit)] }];
      case 'text':
        return [{ parts: [this.typed(name, label, { kind: 'words', unit })] }];
      case 'statictext':
        return [
          { parts: [{ column: columnOf(name, ''), rules: cellRules({ kind: 'text', text: label, unit }) }] },
        ];
      default:
        return [{ parts: [WEEK_LABEL_OF.has(type) ? this.choice(cell) : this.readOut(cell)] }];
    }
  }

  private range(name: string, [from, to, hours]: readonly string[]): [WeekPart, WeekPart, WeekPart] {
    const { isOpen, moments } = this.around;
    const view = (day: ControlGroup, column: Column): CellView => {
      const cell = moments.view(day.valueAt(column.name), 'time');
      return isOpen ? cell : { ...cell, kind: 'text' };
    };
    const rules = cellRules(view, {
      tapped: (day, column) => {
        const control = day.get(column.name);
        if (control instanceof Control) void moments.pick(control, { presentation: 'time' });
      },
    });
    return [
      { column: columnOf(`${name}_from`, from ?? ''), caption: from, rules },
      { column: columnOf(`${name}_to`, to ?? ''), caption: to, rules },
      {
        column: columnOf(`${name}_hours`, hours ?? ''),
        caption: hours,
        rules: cellRules({ kind: isOpen ? 'number' : 'text', isLocked: true }),
      },
    ];
  }

  private number(name: string, label: string, unit = ''): WeekPart {
    return this.typed(name, label, { kind: 'number', unit });
  }

  /** The label is the input's placeholder, which is gone where nothing is typed any more. */
  private typed(name: string, label: string, view: CellView): WeekPart {
    const { isOpen } = this.around;
    const rules = cellRules(isOpen ? view : { ...view, kind: 'text' });
    return { column: columnOf(name, label), caption: isOpen ? undefined : label, rules };
  }

  private box(name: string, text: string, unit = ''): WeekPart {
    return { column: columnOf(name, text), text, unit, rules: cellRules({ kind: 'check' }) };
  }

  private readOut({ name, label, unit }: CellField): WeekPart {
    const isCaptionAsWritten = !this.around.isPreview;
    const rules = cellRules((day) => ({ kind: 'text', text: toText(day.valueAt(name)), unit }));
    return { column: columnOf(name, ''), caption: label, isCaptionAsWritten, rules };
  }

  private choice({ name, type, label, unit }: CellField): WeekPart {
    const { isOpen, isPreview } = this.around;
    const isAbsence = type.startsWith('selectabsence');
    const companion = this.field.cellFieldMatrix.find((cell) => cell.type === WEEK_LABEL_OF.get(type))?.name;
    return {
      column: columnOf(name, label),
      caption: isAbsence || isPreview ? label : undefined,
      isCaptionAsWritten: !isPreview,
      rules: this.select(type, type === 'selectabsence' && !isOpen && !isPreview ? '' : unit, companion),
    };
  }

  /** The first cell field of a type has the text of what was chosen in any of them. */
  private absence({ name, type, label }: CellField): WeekPart {
    const first = this.field.cellFieldMatrix.find((cell) => cell.type === type)?.name ?? name;
    const rules = this.select(type, '', `${first}_absencelabel`);
    return { column: columnOf(`${name}_absence`, type === 'hourlyabsence' ? '' : label), rules };
  }

  private select(type: string, unit: string, companion: string | undefined): TableRules {
    const { isOpen, noChoice, noSelection } = this.around;
    const { choices } = this.field;
    // A text, unlike that of a new row.
    const none: Choice = { value: String(NO_CHOICE), label: noSelection };
    const view = (day: ControlGroup, { name }: Column): CellView => {
      if (isOpen && type === 'remainingabsence')
        return { kind: 'choice', options: [none, ...choices.of(type)] };
      return { ...choices.cell(type, day.valueAt(name), isOpen, noChoice), unit };
    };
    return cellRules(view, {
      committed: (day, { name }) =>
        writeCompanions(day, { value: day.valueAt(name), from: choices.of(type) }, { label: companion }),
    });
  }

  private rowPart(rowField: Column): WeekPart {
    const { name, type, label } = rowField;
    if (!type.startsWith('servicejobselect')) {
      const rules = cellRules((row) => ({ kind: 'text', text: toText(row.valueAt(name)) }));
      return { column: columnOf(name, ''), caption: label, rules };
    }
    const { isOpen, pickJob } = this.around;
    const rules = cellRules(
      (row) => {
        const text = toText(row.valueAt(`${name}_label`));
        return isOpen ? { kind: 'button', text, placeholder: label } : { kind: 'text', text };
      },
      { tapped: (row) => pickJob(row, rowField) },
    );
    // A new row has an id that stands for no job: only the text tells whether one is missing.
    return { column: columnOf(`${name}_label`, label), rules };
  }
}
