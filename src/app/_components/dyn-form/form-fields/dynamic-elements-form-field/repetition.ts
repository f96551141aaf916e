import type { AbstractFormField } from '../../abstract-form-field';
import type { Control } from '../../controls/control';
import { ControlGroup } from '../../controls/control-group';
import type { ControlNode } from '../../controls/control-node';
import { DynFormState } from '../../dyn-form-state';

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
