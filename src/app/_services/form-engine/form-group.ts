import type { AbstractFormField } from './abstract-form-field';
import { Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import type { Values } from './controls/control-node';
import { DynFormStateKeys } from './dyn-form-state';

/** The controls of all fields. A later field takes the place of an earlier one of the same name. */
export function generateFormGroup(fields: readonly AbstractFormField[]): ControlGroup {
  return new ControlGroup([
    [DynFormStateKeys.NEEDS_SIGNATURE, new Control<unknown>(false)],
    ...fields.flatMap((field) => field.generateFormControl()),
  ]);
}

/** Puts stored values back into the fields. A field without one keeps its default. */
export function restoreFormData(fields: readonly AbstractFormField[], values: Values | undefined): void {
  if (!values) return;
  for (const field of fields) if (field.isStored(values)) field.updateValue(values, true);
}
