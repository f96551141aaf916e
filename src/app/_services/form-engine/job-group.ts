import type { Servicejob } from '../../_model/servicejob';
import { dictsIn, isValueSet, toText } from '../../_util/functions/values';
import type { NamedControl } from './abstract-form-field';
import { Control } from './controls/control';
import { ControlGroup, ControlList } from './controls/control-group';
import { valueIn, Values } from './controls/control-node';

/** The rows of one job among those of a stop, with what the back end wants to know of the job. */
export function jobGroup(job: Servicejob, rows: NamedControl): ControlGroup {
  const id = job.getKezId();
  const values = Object.entries({
    sjob: job.label,
    sjobid: id,
    sjid: id,
    sjname: id,
    customeraccountingnumber: job.getValueFromDatabag('customeraccountingnumber'),
    branchid: job.branch?.id.kezId,
  });
  const others = Object.entries({
    customerbranchid: job.customerbranch?.id.kezId,
    recipientbranchid: job.recipientbranch?.id.kezId,
  }).filter(([, value]) => isValueSet(value));
  return new ControlGroup([
    rows,
    ...[...values, ...others].map(([name, value]): NamedControl => [name, new Control<unknown>(value)]),
  ]);
}

/**
 * One as it was submitted, whatever the device has by now.
 * @param name of the rows in it
 */
export function submittedJobGroup(
  name: string,
  { [name]: rows, ...details }: Values,
  rowOf: (row: Values) => ControlGroup,
): ControlGroup {
  return new ControlGroup([
    [name, new ControlList(dictsIn(rows).map(rowOf))],
    ...Object.entries(details).map(([key, value]): NamedControl => [key, new Control(value)]),
  ]);
}

/** By which a stored group is found again. */
export function jobOf(group: Values): string {
  return toText(valueIn(group, 'sjobid'));
}
