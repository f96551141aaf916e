import { AbstractFormField, NamedControl } from '../../../../../_services/form-engine/abstract-form-field';
import { Control } from '../../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../../_services/form-engine/controls/control-node';
import { isArray, isDict } from '../../../../../_util/functions/values';

/** One of the sums of a payment field in another form. It has that field's name and gets its rows from a data task. */
export class SumFormField extends AbstractFormField {
  readonly sumFieldName = this.element.attribute('sumFieldNames') ?? '';

  override generateFormControl(): NamedControl[] {
    this.control = new Control<unknown>(0);
    return this.getFormControls();
  }

  /** Its own value comes back as a number. */
  override updateValue(values: Values, _restored: boolean): void {
    const stored = valueIn(values, this.name);
    if (!stored) return;
    const sums = isArray(stored) ? stored.at(-1) : undefined;
    const sum = isDict(sums) ? valueIn(sums, this.sumFieldName) : undefined;
    this.control?.set(isArray(stored) ? sum : stored);
  }
}
