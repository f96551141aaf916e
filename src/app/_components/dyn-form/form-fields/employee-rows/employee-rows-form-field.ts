import type { Employee } from '../../../../_model/employee';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Column, DefaultColumn, readColumns } from '../../../../_services/form-engine/column';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { SearchableAbstractFormField } from '../../../../_services/form-engine/searchable-abstract-form-field';
import { isValueSet } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choices } from '../../rows/choices';
import { WorkChoices } from './work-choices';

/** Whose row it is. Also there when the definition has no such columns. */
const EMPLOYEE = ['kezid', 'empid', 'employee'];

/** A field with rows for employees, who are found by typing. */
export abstract class EmployeeRowsFormField extends SearchableAbstractFormField {
  readonly columns: readonly Column[];
  readonly allowCopy = this.element.attribute('allowCopy') === 'true';
  readonly autoRefocus = this.element.attribute('autoRefocus') === 'true';
  readonly choices: WorkChoices;
  /** A button for the user's own row takes the place of the search. */
  readonly allAccountingsAsMe: boolean = false;
  readonly minuteValues: string | undefined = undefined;
  /** The stem of the field's texts. */
  abstract readonly texts: string;

  constructor(
    element: XmlElement,
    context: FieldContext,
    columns: readonly DefaultColumn[],
    choices: Choices,
    isAbsence: boolean,
  ) {
    super(element, context);
    this.columns = readColumns(element, columns);
    this.choices = new WorkChoices(element, choices, isAbsence);
  }

  /** With the first entry of each list chosen. */
  addEmployee({ id: { kezId }, label }: Employee): void {
    const begun = this.columns
      .filter(({ type }) => !this.isFresh(type))
      .map(({ name, type }) => [name, this.choices.firstFor(type)] as const);
    this.add({ ...Object.fromEntries(begun), kezid: kezId, empid: kezId, employee: label });
  }

  /** As it stands in the question before the row goes. */
  abstract describe(row: ControlGroup): string;

  protected override row(values: Values): ControlGroup {
    const columns = this.columns.map((column): NamedControl => {
      const { name, type } = column;
      const value = valueIn(values, name);
      const isMissing = value === undefined && this.isFresh(type);
      const checks = EMPLOYEE.includes(name) ? [] : this.checksOf(column);
      return [name, new Control(isMissing ? this.freshValue(type) : value, checks)];
    });
    const known = new Set(this.columns.map(({ name }) => name));
    const others = EMPLOYEE.filter((name) => !known.has(name) && isValueSet(valueIn(values, name))).map(
      (name): NamedControl => [name, new Control(valueIn(values, name))],
    );
    const isId = ([name]: NamedControl) => name === 'kezid';
    return new ControlGroup([
      ...others.filter(isId),
      ...columns,
      ...others.filter((control) => !isId(control)),
    ]);
  }

  protected abstract checksOf(column: Column): Check[];

  /** Whether cells of this type begin with the present moment. */
  protected isFresh(_type: string): boolean {
    return false;
  }

  protected freshValue(_type: string): unknown {
    return undefined;
  }
}
