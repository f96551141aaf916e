import type { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import type { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { ControlNode, Values } from '../../../../_services/form-engine/controls/control-node';
import { DynFormState } from '../../../../_services/form-engine/dyn-form-state';

/** One repetition of a group: fields of its own and their values. */
export class Repetition extends ControlGroup {
  readonly state = new DynFormState();

  constructor(
    readonly fields: readonly AbstractFormField[],
    readonly collapsed: Control<boolean>,
    /** Stored beside the values of the fields. */
    more: readonly (readonly [string, ControlNode])[] = [],
  ) {
    super([...more, ...fields.flatMap((field) => field.generateFormControl())]);
  }

  /** JSON leaves out what has no value, and a choice that was taken back would have its default again. */
  override raw(): Values {
    return Object.fromEntries(Object.entries(super.raw()).map(([name, value]) => [name, value ?? null]));
  }

  setUp(): void {
    for (const field of this.fields) field.formSetupFinished(this);
  }
}
