import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { AddedRowsFormField } from '../../../../_services/form-engine/added-rows-form-field';
import { notEmpty } from '../../../../_services/form-engine/controls/checks';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { isArray, isValueSet } from '../../../../_util/functions/values';

/** What was done, each with its hours as they were typed. */
export class WorkdoneFormField extends AddedRowsFormField {
  /** The last row stays, emptied. */
  override remove(row: ControlGroup): void {
    if (this.rows.length > 1) super.remove(row);
    else row.patch({ workdone: null, amount: null });
  }

  /** Rows of a data task come in only as long as nothing has been entered. */
  override updateValue(values: Values, restored: boolean): void {
    const isUntouched = this.rows.every((row) => !Object.values(row.raw()).some(isValueSet));
    if (restored && isArray(valueIn(values, this.name))) this.list.replace([]);
    if (restored || isUntouched) super.updateValue(values, restored);
  }

  protected override firstRows(): ControlGroup[] {
    return [this.row({})];
  }

  protected override row(values: Values): ControlGroup {
    const cell = (name: string, sibling: string): NamedControl => [
      name,
      new Control(valueIn(values, name), [this.conditionallySiblingRequiredValidator(sibling)]),
    ];
    return new ControlGroup([cell('workdone', 'amount'), cell('amount', 'workdone')]);
  }

  /** Of the two, none or both are filled in. */
  private conditionallySiblingRequiredValidator(sibling: string): Check {
    return (control) =>
      this.isAlwaysRequired && isValueSet(control.parent?.valueAt(sibling)) ? notEmpty(control) : undefined;
  }
}
