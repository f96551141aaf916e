import type { Employee } from '../../_model/employee';
import type { RemoteAction } from '../../_model/remote-action';
import { TimeUtils } from '../../_util/functions/time-utils';
import { toText } from '../../_util/functions/values';

/** The action key contains the device's token id. */
const UNLOGGED = new Set(['image', 'tokenid', 'regId', 'actionkey']);

export function shownInProtocol(actions: readonly RemoteAction[] | undefined): RemoteAction[] {
  return actions?.filter(({ hideInDayProtocol }) => !hideInDayProtocol) ?? [];
}

/** What waits, of whatever day, and what was sent of today's; the oldest first. */
export function protocolOf(waiting: readonly RemoteAction[], sent: readonly RemoteAction[]): RemoteAction[] {
  return [...waiting, ...sent]
    .filter((action) => !action.sent || TimeUtils.isToday(action.timestamp))
    .sort((a, b) => a.timestamp - b.timestamp);
}

/** Whom the action is about, unless that is only the user. */
export function crewOf(
  { data }: RemoteAction,
  userName: string | undefined,
  getEmployee: (id: number) => Employee | undefined,
): string | undefined {
  const crew = toText(data?.['emps'])
    .split(';')
    .flatMap((id) => (id ? [getEmployee(Number(id))] : []));
  const [first] = crew;
  const isShown = crew.length > 1 || (first && first.appusername !== userName);
  return isShown ? crew.map((employee) => employee?.label ?? '').join(', ') : undefined;
}

/** For the log: without secrets and pictures, at whatever depth. */
export function describeAction(action: RemoteAction): string {
  return JSON.stringify(action, (key, value: unknown) => (UNLOGGED.has(key) ? undefined : value));
}
