/*
 * Models a table of employees by days, where each day of a row holds the controls of all cell
 * fields. addEmployee gathers the start values of a row, has the inherited row() build it and
 * inserts it where placeFor says. ownControls and day supply the controls for a row and for its
 * days, and delivered cuts down what a data task brings. All of them read the field matrices, and
 * newDay the choices too, so the constructor must have set these before the first row is made.
 */
import type { Employee } from '../../../../_model/employee';
import type { EmployeeService } from '../../../../_services/employee/employee.service';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import { describeWork, LABEL_OF, WorkChoices } from '../employee-rows/work-choices';
import { Choices, NO_CHOICE } from '../../rows/choices';
import { WeekFormField } from '../week/week-form-field';
import { controlNamesOf, createCellControls } from './cell-controls';

export interface CellField extends Column {
  /** A data task may fill it. */
  readonly prefill: boolean;
  readonly unit: string;
}

/**
 * Used when the element names no cell fields.
 */
const CELL_FIELDS: readonly DefaultColumn[] = [['amount', 'number', 'Stunden']];

/** The cells for which the user chooses something, with the type of that for the text of the choice. */
export const WEEK_LABEL_OF: ReadonlyMap<string, string> = new Map([
  ...Object.entries(LABEL_OF),
  ['selectabsence', 'hiddenabsencelabel'],
  ['selectabsence2', 'hiddenabsencelabel2'],
]);

/** The working times of a crew, day by day. */
export class ManualWeeklyTimeAccountingsFormField extends WeekFormField {
  override readonly texts = 'COMPONENT.MANUAL-WEEKLY-TIME-ACCOUNTING-FORM-FIELD';
  override readonly nameControl = 'employee';
  readonly addButtonLabel = this.element.attribute('addButtonLabel');
  readonly rowFieldMatrix: readonly Column[];
  readonly cellFieldMatrix: readonly CellField[];
  readonly choices: WorkChoices;
  private readonly prefillWithTeam = this.element.attribute('prefillWithTeam') === 'true';
  /**
   * Grouping and the user's place on top hold unless they are switched off; sorting by name has to
   * be asked for.
   */
  private readonly groupEmployees = this.element.flag('groupEmployees', true);
  private readonly appOwnerAlwaysOnTop = this.element.flag('appOwnerAlwaysOnTop', true);
  private readonly sortEmployeesAlphabetically = this.element.flag('sortEmployeesAlphabetically');

  constructor(
    element: XmlElement,
    context: FieldContext,
    choices: Choices,
    private readonly employees: EmployeeService,
  ) {
    super(element, context);
    this.rowFieldMatrix = readColumns(element, [], { list: 'rowField' });
    const [prefill, units] = [element.list('cellFieldPrefill'), element.list('cellFieldUnits')];
    // Both lists go by position: with "true,false" a data task may fill the first cell field but
    // not the second. A missing entry means no prefilling and no unit.
    this.cellFieldMatrix = readColumns(element, CELL_FIELDS, { list: 'cellField' }).map((column) => ({
      ...column,
      prefill: prefill[column.index] === 'true',
      unit: units[column.index] ?? '',
    }));
    // One list for all four types of absence, so they offer the same choices.
    const absences = choices.worktypesOf([], true);
    this.choices = new WorkChoices(element, choices, false, {
      selectabsence: absences,
      selectabsence2: absences,
      hourlyabsence: absences,
      remainingabsence: absences,
    });
  }

  /** With the first entry of each list chosen. */
  addEmployee({ id: { kezId }, label }: Employee): void {
    const { rows } = this;
    const day = this.newDay();
    // The _id is set for row fields of any type, but ownControls reads it only for the two job
    // types. A plain field such as note starts with null.
    const row = this.row({
      kezid: kezId,
      empid: kezId,
      employee: label,
      ...Object.fromEntries(this.rowFieldMatrix.map(({ name }) => [`${name}_id`, NO_CHOICE])),
      days: Object.fromEntries(this.colMatrix.map(({ name }) => [name, day])),
    });
    // Must be asked before the row is inserted, since the place refers to the present rows. These
    // are put back as they are, with what was entered in them.
    const place = this.placeFor(kezId, label);
    this.list.replace([...rows.slice(0, place), row, ...rows.slice(place)]);
  }

  protected override addProposedRows(): void {
    // Each employee is placed on their own, so the rows may differ from the order of the team:
    // Carla and Anna become Anna and Carla when Anna is the user.
    if (this.prefillWithTeam)
      for (const employee of this.employees.team$.value ?? []) this.addEmployee(employee);
  }

  override describe(row: ControlGroup): string {
    return describeWork(row);
  }

  protected override ownControls(row: Values): NamedControl[] {
    // A job field named job gives job_id and job_label, the modal type job_modal as well; any
    // other type gives one control with the plain name.
    const rowFields = this.rowFieldMatrix.flatMap(({ name, type, required }): NamedControl[] => {
      const checks = required ? [notEmpty] : [];
      // Only a missing value becomes null here. A 0 or an empty text is kept, unlike in the cells
      // of a day.
      const stored = (each: string): NamedControl => [each, new Control(valueIn(row, each) ?? null, checks)];
      if (type === 'servicejobselect') return [stored(`${name}_id`), stored(`${name}_label`)];
      if (type !== 'servicejobselectmodal') return [stored(name)];
      // Whether the list of jobs is open. It never is when the form is opened.
      const isListOpen = new Control<unknown>(false, checks);
      return [stored(`${name}_id`), stored(`${name}_label`), [`${name}_modal`, isListOpen]];
    });
    return [
      ['empid', new Control(valueIn(row, 'empid'))],
      ['employee', new Control(valueIn(row, 'employee'))],
      ...rowFields,
    ];
  }

  /**
   * A required cell demands every one of its controls: for fromto the start, the end and the
   * hours.
   */
  protected override day(values: Values): NamedControl[] {
    return this.cellFieldMatrix.flatMap((cell) =>
      createCellControls(cell, values, cell.required ? [notEmpty] : []),
    );
  }

  protected override delivered(row: Values): Values {
    // Prefilling is decided per cell field and covers all its controls, such as _from, _to and
    // _hours together.
    const names = this.cellFieldMatrix.filter(({ prefill }) => prefill).flatMap(controlNamesOf);
    const days = this.daysOf(row, (day) =>
      Object.fromEntries(names.map((name) => [name, valueIn(day, name)])),
    );
    const [kezid, empid, employee] = ['kezid', 'empid', 'employee'].map((name) => valueIn(row, name));
    // The row fields are left out on purpose of the prefill flags, which exist for cells only; in
    // the new row they start with null.
    return { kezid, empid, employee, days: Object.fromEntries(days) };
  }

  private newDay(): Values {
    // Turned round, from the type that shows a text to the type that chooses it, so both can take
    // the same first entry: 11 for the one, "Assembly" for the other.
    const selectOf = new Map([...WEEK_LABEL_OF].map(([select, label]) => [label, select]));
    return Object.fromEntries(
      this.cellFieldMatrix.flatMap(({ name, type }): [string, unknown][] => {
        // Its control starts with NO_CHOICE by itself, but only as long as no value is given here.
        if (type === 'remainingabsence') return [];
        const select = selectOf.get(type);
        const [first] = this.choices.of(select ?? type);
        // Cells without a list of choices, or with an empty one, get no start value.
        if (!first) return [];
        if (select) return [[name, first.label]];
        if (type !== 'hourlyabsence') return [[name, first.value]];
        return [
          [`${name}_absence`, first.value],
          [`${name}_absencelabel`, first.label],
        ];
      }),
    );
  }

  /** Behind the employee's other rows; the user's own above all; then by name or at the end. */
  private placeFor(employee: unknown, name: string): number {
    const { rows } = this;
    const me = toText(this.employees.me$.value?.id.kezId);
    // Compared as texts, so a stored "2" and the number 2 mean the same employee.
    const isOf = (id: unknown) => (row: ControlGroup) => toText(row.valueAt('empid')) === toText(id);
    // The index of the first row from start on that no longer belongs, or the end of the list. It
    // is start itself if that row does not belong.
    const endOfRun = (start: number, isIn: (row: ControlGroup) => boolean) => {
      const end = rows.findIndex((row, index) => index >= start && !isIn(row));
      return end < 0 ? rows.length : end;
    };
    const first = rows.findIndex(isOf(employee));
    // Comes before the other rules: with Anna, Beat, Carla a further row for Beat gets index 2,
    // whether or not rows are sorted.
    if (this.groupEmployees && first >= 0) return endOfRun(first, isOf(employee));
    const isOnTop = (row: ControlGroup) => this.appOwnerAlwaysOnTop && me !== '' && isOf(me)(row);
    // Behind the user's rows that already lead the list, so at index 0 if there are none.
    if (this.appOwnerAlwaysOnTop && me !== '' && toText(employee) === me) return endOfRun(0, isOnTop);
    if (!this.sortEmployeesAlphabetically) return rows.length;
    // The user's rows are passed over because they stand on top regardless of their name. With
    // Anna on top and Carla below, Beat gets index 1. Among equal names the new row goes first.
    const next = rows.findIndex(
      (row) => !isOnTop(row) && toText(row.valueAt('employee')).localeCompare(name) >= 0,
    );
    return next < 0 ? rows.length : next;
  }
}
