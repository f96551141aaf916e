/*
 * Describes rows of absences: an employee, a duration, a comment and a type of work. The handling
 * of rows comes from the base class; this class supplies the columns, the texts, the checks and a
 * short description of a row.
 */
import type { DefaultColumn } from '../../../../_services/form-engine/column';
import type { Check } from '../../../../_services/form-engine/controls/control';
import type { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { Values } from '../../../../_services/form-engine/controls/control-node';
import type { FieldContext } from '../../../../_services/form-engine/field-context';
import { toText } from '../../../../_util/functions/values';
import type { XmlElement } from '../../../../_util/functions/xml-element';
import type { Choices } from '../../rows/choices';
import { EmployeeRowsFormField } from '../employee-rows/employee-rows-form-field';

/**
 * The type of work takes two columns under one heading, the id that is selected and the label that
 * describe reads.
 */
const COLUMNS: readonly DefaultColumn[] = [
  ['empid', 'hidden', 'MitarbeiterNr'],
  ['employee', 'readonly', 'Mitarbeiter', 'left'],
  ['duration', 'number', 'Zeit', 'right'],
  ['comment', 'text', 'Bemerkung', 'left'],
  ['worktypeid', 'selectworktype', 'Tätigkeit'],
  ['worktype', 'hiddenworktypelabel', 'Tätigkeit'],
];

/** Who was away, for how long and why. */
export class ManualAbsencesFormField extends EmployeeRowsFormField {
  override readonly texts = 'COMPONENT.ABSENCE-FORM-FIELD';

  constructor(element: XmlElement, context: FieldContext, choices: Choices) {
    super(element, context, COLUMNS, choices, true);
  }

  /** Rows are taken once: those of a data task only when none were stored. */
  override updateValue(values: Values, restored: boolean): void {
    // Once there are rows, further values are ignored altogether and not merged, so entered rows
    // are not doubled.
    if (!this.rows.length) super.updateValue(values, restored);
  }

  override describe(row: ControlGroup): string {
    // 'Driver 1' with 'Illness' reads 'Driver 1 - Illness'; without a type of work only the
    // employee is named.
    const [employee, worktype] = [row.valueAt('employee'), row.valueAt('worktype')].map(toText);
    return worktype ? `${employee} - ${worktype}` : toText(employee);
  }

  /**
   * The rules set on the field itself serve as the checks.
   */
  protected override checksOf(): Check[] {
    return this.generateValidators();
  }
}
