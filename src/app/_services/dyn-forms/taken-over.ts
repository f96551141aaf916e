import type { DynFormData } from '../../_model/dyn-form-data';
import type { ControlGroup } from '../form-engine/controls/control-group';
import { valueIn } from '../form-engine/controls/control-node';

/**
 * Whether the user has changed a value that came from another form. A field that was stored without a value is as empty as one
 * that was never stored.
 */
export function isChanged({ formData = {}, takenOver = {} }: DynFormData, name: string): boolean {
  const [stored, taken] = [formData, takenOver].map((values) => JSON.stringify(valueIn(values, name) ?? ''));
  return stored !== taken;
}

/** What the fields have made of such values, such as the rows that the device has for them, is no change by the user. */
export function rememberTakenOver(data: DynFormData, group: ControlGroup): void {
  const { takenOver = {} } = data;
  data.takenOver = Object.fromEntries(
    Object.entries(takenOver).map(([name, value]) => [
      name,
      isChanged(data, name) || !group.get(name) ? value : group.valueAt(name),
    ]),
  );
}
