import { isValid, parseISO } from 'date-fns';
import type { NamedControl } from '../../../../_services/form-engine/abstract-form-field';
import { Check, Control } from '../../../../_services/form-engine/controls/control';
import { valueIn, Values } from '../../../../_services/form-engine/controls/control-node';
import { round } from '../../../../_services/form-engine/controls/formula';
import { isString } from '../../../../_util/functions/values';
import { NO_CHOICE } from '../../rows/choices';

interface CellField {
  readonly name: string;
  readonly type: string;
}

/** What the names of a cell's controls end with. All other types have one control, named like the cell. */
const ENDINGS: ReadonlyMap<string, readonly string[]> = new Map([
  ['fromto', ['_from', '_to', '_hours']],
  ['badweather', ['_from', '_to', '_hours', '_allday', '_parttime']],
  ['workingtime', ['_hours', '_badweather']],
  ['drivenkm', ['_km', '_private']],
  ['hourlyabsence', ['_hours', '_absence', '_absencelabel']],
  ['remainingabsence', ['_absence', '_absencelabel']],
]);
const DOUBLE = new Set(['doublenumber', 'doublecheckbox']);

export function controlNamesOf({ name, type }: CellField): readonly string[] {
  if (DOUBLE.has(type)) return name.split(';');
  return (ENDINGS.get(type) ?? ['']).map((ending) => name + ending);
}

/** @param values of the day; one that is empty, false or 0 counts as none */
export function createCellControls(
  cell: CellField,
  values: Values,
  checks: readonly Check[],
): NamedControl[] {
  const { name, type } = cell;
  const controls = new Map(
    controlNamesOf(cell).map((each) => {
      const initial = type === 'remainingabsence' && each === `${name}_absence` ? NO_CHOICE : null;
      const isFlag = each === `${name}_allday` || each === `${name}_parttime`;
      const value = valueIn(values, each) || initial;
      return [each, isFlag ? new ExclusiveFlag(value, checks) : new Control<unknown>(value, checks)];
    }),
  );
  const [allDay, partTime] = [controls.get(`${name}_allday`), controls.get(`${name}_parttime`)];
  if (allDay instanceof ExclusiveFlag && partTime instanceof ExclusiveFlag) allDay.exclude(partTime);
  const [from, to] = [controls.get(`${name}_from`), controls.get(`${name}_to`)];
  if (from && to) controls.get(`${name}_hours`)?.follow(() => hoursBetween(from.value, to.value), true);
  return [...controls];
}

/** Setting one takes the other back, whoever sets it. */
class ExclusiveFlag extends Control {
  private other: ExclusiveFlag | undefined;

  exclude(other: ExclusiveFlag): void {
    this.other = other;
    other.other = this;
  }

  override set(value: unknown): void {
    super.set(value);
    if (value === true) this.other?.set(false);
  }
}

/** Of the same day: an end before the start gives a negative number. Null without one of them. */
function hoursBetween(from: unknown, to: unknown): number | null {
  const [start, end] = [hourOf(from), hourOf(to)];
  return start === undefined || end === undefined ? null : round(end - start);
}

function hourOf(value: unknown): number | undefined {
  const time = isString(value) ? parseISO(value) : undefined;
  return time && isValid(time) ? time.getHours() + time.getMinutes() / 60 : undefined;
}
