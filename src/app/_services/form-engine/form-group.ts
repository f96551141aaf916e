import type { AbstractFormField } from './abstract-form-field';
import { Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import { valueIn, Values } from './controls/control-node';
import { DynFormStateKeys } from './dyn-form-state';

/** Begins the names that say whether and how a field is booked. It does so itself, as things are now. */
const BOOKING = 'formpi_';

/** The controls of all fields. A later field takes the place of an earlier one of the same name. */
export function generateFormGroup(fields: readonly AbstractFormField[]): ControlGroup {
  return new ControlGroup([
    [DynFormStateKeys.NEEDS_SIGNATURE, new Control<unknown>(false)],
    ...fields.flatMap((field) => field.generateFormControl()),
  ]);
}

/** Puts stored values back into the fields. One without an answer, or with the answer 0, gets its default again. */
export function restoreFormData(fields: readonly AbstractFormField[], values: Values | undefined): void {
  if (!values) return;
  for (const field of fields) if (field.isStored(values)) field.updateValue(values, true);
}

/** For whoever shows, checks or sends what was entered: there emptied fields stay empty, and 0 stays 0. */
export function restoreAsEntered(
  fields: readonly AbstractFormField[],
  group: ControlGroup,
  values: Values | undefined,
): void {
  if (!values) return;
  restoreFormData(fields, values);
  group.patch({
    [DynFormStateKeys.NEEDS_SIGNATURE]: valueIn(values, DynFormStateKeys.NEEDS_SIGNATURE) ?? false,
  });
  takeAsEntered(fields, group, values);
}

/** The user begins to fill in the fields of a form, or of a repetition that they have added. */
export function startEditing(fields: readonly AbstractFormField[]): void {
  for (const field of fields) {
    field.startEditing();
    field.appear();
  }
}

/** After the stored values were put back, into the whole form or one repetition of a repeating group. */
export function takeAsEntered(
  fields: readonly AbstractFormField[],
  group: ControlGroup,
  values: Values,
): void {
  for (const field of fields) field.takeAsEntered(values);
  for (const name of group.names.filter((candidate) => !candidate.startsWith(BOOKING))) {
    const control = group.get(name);
    if (control instanceof Control && Object.hasOwn(values, name) && !values[name]) control.set(values[name]);
  }
}
