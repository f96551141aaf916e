/*
 * Ready-made actions for an interpreter to run. The constants are shared objects, so whoever runs
 * one must leave it unchanged; the two functions build a new action on each call.
 */
import type { KEZAction } from '../../_model/kez-action';

export const SilentSyncAction: KEZAction = { type: 'action', target: 'sync', params: { silent: 'true' } };
export const SyncJobsAction: KEZAction = { type: 'action', target: 'snc_jobs' };
export const SyncExtFilesAction: KEZAction = { type: 'action', target: 'snc_extfiles' };
export const ReinitAction: KEZAction = { type: 'action', target: 'reinit' };
export const ExportLogAction: KEZAction = { type: 'action', target: 'send_log2' };
export const RequestBTPermissionAction: KEZAction = { type: 'action', target: 'request_bt_permission' };
export const StopArrivalAction: KEZAction = { type: 'action', target: 'stoparrival' };

export function OpenExtFileAction(extFileId: number): KEZAction {
  // Parameters travel as text, so the number 12 becomes '12'; the specs pass the id in the same
  // form.
  return { type: 'action', target: 'open_extfile', params: { extfileid: String(extFileId) } };
}

/** @param filename among the temporary files */
export function OpenTempFileAction(filename: string, format: string, displayname: string): KEZAction {
  return { type: 'action', target: 'open_tempfile', params: { filename, format, displayname } };
}
