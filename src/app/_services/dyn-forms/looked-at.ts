import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { AbstractFormField } from '../form-engine/abstract-form-field';
import type { Values } from '../form-engine/controls/control-node';

/** Whether the user has entered nothing. A draft that does not say so counts as entered. */
export function isOnlyLookedAt({ form }: DynForm, data: DynFormData): boolean {
  // An earlier version could forget what was entered, but not that the user had saved it.
  const isUntouched = data.hasChanges === false && !data._formpi_manuallysavedatleastonce;
  return isUntouched && !data.isFormFinished && !data.origFormData && !form.attribute('preloadDataTasks');
}

/** The names of stored values that nobody has entered, and for which the device may have others by now. */
export function outdatedNames(
  form: DynForm,
  fields: readonly AbstractFormField[],
  data: DynFormData,
): string[] {
  if (!isOnlyLookedAt(form, data)) return [];
  const { formData = {} } = data;
  return fields
    .filter(({ beginsAnew, isRef }) => beginsAnew && !isRef)
    .flatMap((field) => field.getFormControls().map(([name]) => name))
    .filter((name) => Object.hasOwn(formData, name));
}

export function without({ formData }: DynFormData, names: readonly string[]): Values | undefined {
  const kept = Object.entries(formData ?? {}).filter(([name]) => !names.includes(name));
  return formData && Object.fromEntries(kept);
}
