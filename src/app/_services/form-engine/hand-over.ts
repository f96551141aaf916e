import type { AbstractFormField, NamedControl } from './abstract-form-field';
import { Control } from './controls/control';
import type { Values } from './controls/control-node';

/**
 * What a field puts beside its value so that its post-processor books it: the flag, and the name under which the value is
 * found. Of two fields with the same flag only the later one is booked.
 * @param applies whether the post-processor runs
 * @param more further values for it, each under the flag's name with "_" and its own
 */
export function handOver(
  flag: string,
  field: Pick<AbstractFormField, 'name' | 'postProcess'>,
  applies = field.postProcess,
  more: Values = {},
): NamedControl[] {
  const companions = Object.entries({ key: field.name, ...more });
  return [
    [flag, new Control(applies)],
    ...companions.map(([name, value]): NamedControl => [`${flag}_${name}`, new Control(value)]),
  ];
}
