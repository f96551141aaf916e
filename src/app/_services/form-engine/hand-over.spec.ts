/*
 * Checks that `handOver` puts the flag, the field's name and further values into controls under
 * prefixed names, and when the flag is false.
 */
import { ControlGroup } from './controls/control-group';
import { handOver } from './hand-over';

const FLAG = 'formpi_addorderitem';

it('names the field whose value is booked, unless its definition forbids that', () => {
  const field = { name: 'extra', postProcess: true };
  const entries = new ControlGroup(handOver(FLAG, field, undefined, { isalternative: false }));
  expect(entries.raw()).toEqual({
    formpi_addorderitem: true,
    formpi_addorderitem_key: 'extra',
    formpi_addorderitem_isalternative: false,
  });

  // Without `applies`, the field's own `postProcess` decides; an explicit false wins over it.
  const flagOf = (postProcess: boolean, applies?: boolean) =>
    new ControlGroup(handOver(FLAG, { ...field, postProcess }, applies)).valueAt(FLAG);
  expect(flagOf(false)).toBe(false);
  expect(flagOf(true, false)).toBe(false);
});
