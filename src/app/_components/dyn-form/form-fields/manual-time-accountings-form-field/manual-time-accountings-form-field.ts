/*
 * Keeps a table of working times in which each row belongs to one employee and a result cell can
 * follow other cells of its row. Rows come from the team, as a proposal, or from a list handed to
 * updateValue, which takes one delivered list and replaces everything when values are restored.
 * What a data task delivers is first cut down to the prefilled columns, and row() then attaches
 * the configured formulas. Both settings refer to column names, so the constructor reads them
 * after the base class has set up the columns.
 */
import { startOfDay } from 'date-fns';
import type { EmployeeService } from '../../../../_services/employee/employee.service';
import type { Column, DefaultColumn } from '../../../../_services/form-engine/column';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { TimeUtils } from '../../../../_util/functions/time-utils';
import { isArray, isDict, isString, isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choices } from '../../rows/choices';
import { EmployeeRowsFormField } from '../employee-rows/employee-rows-form-field';
import { describeWork } from '../employee-rows/work-choices';

const COLUMNS: readonly DefaultColumn[] = [
  ['empid', 'hidden', 'MitarbeiterNr', '', true],
  ['employee', 'readonly', 'Mitarbeiter', 'left', true],
  ['duration', 'number', 'Zeit', 'right', true],
  ['comment', 'text', 'Bemerkung', 'left'],
  ['worktypeid', 'selectworktype', 'Tätigkeit', '', true],
  ['worktype', 'hiddenworktypelabel', 'Tätigkeit', '', true],
];
/**
 * Flags by column position. With the columns above, empid and employee are taken from a data task
 * and the other four are not.
 */
const PREFILLED_BY_DEFAULT = ['true', 'true'];

interface Formula {
  result: string;
  equation: string;
  operands: readonly string[];
  magnitude: number;
}

/** The working times of a crew. */
export class ManualTimeAccontingsFormField extends EmployeeRowsFormField {
  override readonly texts = 'COMPONENT.MANUAL-TIME-ACCOUNTING-FORM-FIELD';
  /**
   * Set only after super() has returned, like the other fields here, so nothing the base
   * constructor calls may rely on it.
   */
  override readonly allAccountingsAsMe = this.element.flag('allAccountingsAsMe');
  /** Without any entry only full hours. */
  override readonly minuteValues =
    this.element.value('minuteValues') === '' ? '0' : this.element.attribute('minuteValues');
  private readonly prefillWithTeam = this.element.attribute('prefillWithTeam') === 'true';
  private readonly formulas: readonly Formula[];
  /** Columns that a data task may fill. */
  private readonly prefilled: readonly Column[];
  /** Only the first list that reaches the field counts. */
  private hasTakenRows = false;

  constructor(
    element: XmlElement,
    context: FieldContext,
    choices: Choices,
    private readonly employees: EmployeeService,
  ) {
    super(element, context, COLUMNS, choices, false);
    // A written list replaces the defaults completely: "false,false,true" prefills the third
    // column alone. Columns beyond the end of the list are not prefilled.
    const written = element.list('fieldPrefill');
    const prefill = written.length ? written : PREFILLED_BY_DEFAULT;
    this.prefilled = this.columns.filter(({ index }) => prefill[index] === 'true');
    this.formulas = readFormulas(element);
  }

  /**
   * Changes no rows and does not stop the editing; it only logs that me$ holds nobody although
   * allAccountingsAsMe is set.
   */
  override startEditing(): void {
    if (this.allAccountingsAsMe && !this.employees.me$.value)
      this.context.logger.warn('ManualTimeAccontingsFormField', '- nobody is known as the user');
  }

  protected override addProposedRows(): void {
    if (this.prefillWithTeam)
      for (const employee of this.employees.team$.value ?? []) this.addEmployee(employee);
  }

  override updateValue(values: Values, restored: boolean): void {
    const rows = valueIn(values, this.name);
    // A restored value clears the rows before its type is checked, so restoring something that is
    // no list leaves the field empty.
    if (restored) this.list.replace([]);
    else if (this.hasTakenRows || this.isOwn(rows)) return;
    // Leaves hasTakenRows as it was, so a proper list can still be taken later.
    if (!isArray(rows)) return;
    // Restoring sets this too: after it, a data task can add no more rows.
    this.hasTakenRows = true;
    // Entries that are no objects are dropped. Restored rows keep all their values, delivered ones
    // only the prefilled columns.
    const taken = rows.filter(isDict).map((row) => (restored ? row : this.onlyPrefilled(row)));
    this.list.push(...taken.map((row) => this.row(row)));
  }

  override describe(row: ControlGroup): string {
    return describeWork(row);
  }

  /** A crew that is only proposed where the user sees the field cannot be missing elsewhere. */
  protected override listChecks(): Check[] {
    // Visibility is asked at each check and not when the checks are made, so the result follows a
    // field that is shown or hidden later.
    return this.generateValidators().map(
      (check): Check =>
        (control) =>
          this.prefillWithTeam && this.isHidden ? undefined : check(control),
    );
  }

  protected override checksOf({ required }: Column): Check[] {
    return required ? [notEmpty] : [];
  }

  protected override row(values: Values): ControlGroup {
    const row = super.row(values);
    for (const { result, equation, operands, magnitude } of this.formulas) {
      const control = row.get(result);
      // A formula whose result names no single control of the row is skipped; the others still
      // apply.
      if (!(control instanceof Control)) continue;
      const asHours = (value: unknown, name: string) => this.asHours(value, name);
      // The user may have typed over the result of these operands, or emptied it. A new row has the empty text. Of the
      // operands only times and dates that are missing have begun anew.
      const isEntered = [result, ...operands.filter((name) => this.isFresh(this.typeOf(name)))].every(
        (name) => valueIn(values, name) !== undefined,
      );
      // A stored duration of 5 with all its times present stays 5, even if the formula gives 4. It
      // is computed when the duration is the empty text, or when a time among the operands was
      // missing and has just been filled with the present.
      const keepsValue = isEntered && valueIn(values, result) !== '';
      this.generateFormularForFormGroup(row, control, equation, operands, magnitude, asHours, keepsValue);
    }
    return row;
  }

  /**
   * Decides in row() as well which missing operands make a stored result outdated.
   */
  protected override isFresh(type: string): boolean {
    return type === 'time' || type === 'date';
  }

  protected override freshValue(type: string): string {
    const now = new Date();
    if (type === 'date') return TimeUtils.toISOStringWithTimezone(startOfDay(now));
    // "0,15,30,45" allows the quarter hours, "0" only full hours. Without the attribute the
    // rounding gets undefined.
    const allowed = this.minuteValues?.split(',').map(Number);
    const { minutes, increaseHour } = TimeUtils.roundToGivenMinutes(
      now.getMinutes(),
      allowed,
      this.context.logger,
    );
    // When 23:50 is rounded up to the hour, setHours gets 24 and moves on to midnight of the next
    // day.
    now.setHours(now.getHours() + (increaseHour ? 1 : 0), minutes, 0, 0);
    return TimeUtils.toISOStringWithTimezone(now);
  }

  private onlyPrefilled(row: Values): Values {
    return Object.fromEntries(this.prefilled.map(({ name }) => [name, valueIn(row, name)]));
  }

  /**
   * A name without a column gives the empty text, so asHours hands its value on unchanged.
   */
  private typeOf(name: string): string {
    return this.columns.find((column) => column.name === name)?.type ?? '';
  }

  /** 09:45 counts as 9.75. */
  private asHours(value: unknown, name: string): unknown {
    // Numbers, empty cells and columns of other types go into the equation as they are.
    if (this.typeOf(name) !== 'time' || !isString(value) || !isValueSet(value)) return value;
    const time = new Date(value);
    return time.getHours() + time.getMinutes() / 60;
  }
}

/** None at all when their lists do not match. */
function readFormulas(element: XmlElement): Formula[] {
  // Semicolons part the formulas and commas the operands of one: "a,b;c" gives the first formula
  // two operands and the second one. Without the attributes all lists are empty and there is no
  // formula.
  const read = (ending: string) => element.attribute(`timeAccFormular${ending}`)?.split(';') ?? [];
  const [results, equations, operands] = [
    read('ResultFieldNames'),
    read('Equations'),
    read('EquationFields'),
  ];
  if (results.length !== equations.length || results.length !== operands.length) return [];
  // Not part of the length check above: a magnitude that is missing, 0 or no number becomes 100.
  const magnitudes = read('Magnitudes').map(Number);
  return results.map((result, index) => ({
    result,
    equation: equations[index] ?? '',
    operands: operands[index]?.split(',') ?? [],
    magnitude: magnitudes[index] || 100,
  }));
}
