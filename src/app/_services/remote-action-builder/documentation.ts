import type { KEZObject } from '../../_model/kez-object';
import type { Pin } from '../../_model/pin';
import type { RemoteAction } from '../../_model/remote-action';
import { toText } from '../../_util/functions/values';
import type { ExtFilesService } from '../ext-files/ext-files.service';
import type { RemoteActionBuilderContext } from './remote-action-builder-context';

/** Names to the server what the request brings. Objects of this device have no id yet that could be part of it. */
export function addRequestId(
  { credentialsService }: RemoteActionBuilderContext,
  action: RemoteAction,
  number: number,
): void {
  const objId = action.data?.['objId'];
  const username = credentialsService.credentials$.value?.username ?? '';
  if (action.data && objId) action.data['id'] = `${toText(objId)}${username}${action.timestamp}_${number}`;
}

/** The ids of a mark on a plan, under the names that the server and the follow-up of a form know. */
export function pinIds(pin: KEZObject | undefined): Record<string, unknown> {
  if (!pin) return {};
  return { [pin.isLocal() ? 'secondaryPinId' : 'pinId']: pin.getKezId() };
}

/** " / Plan / Pin" */
export function pinLabel(pin: Pin | undefined, extFiles: ExtFilesService): string {
  if (!pin) return '';
  const plan = extFiles.getExtFileById({ kezId: pin.extFileId, objRef: 'kez/ExtFile' });
  return `${plan ? ` / ${plan.label}` : ''} / ${pin.name ?? ''}`;
}
