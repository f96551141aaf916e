import type { AbstractFormField } from '../../../../_services/form-engine/abstract-form-field';
import type { Control } from '../../../../_services/form-engine/controls/control';
import { ControlGroup } from '../../../../_services/form-engine/controls/control-group';
import type { ControlNode } from '../../../../_services/form-engine/controls/control-node';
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

  setUp(): void {
    for (const field of this.fields) field.formSetupFinished(this);
  }
}
