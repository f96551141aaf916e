import type { KEZAction } from './kez-action';

export const SilentSyncAction: KEZAction = { type: 'action', target: 'sync', params: { silent: 'true' } };
/** Downloads the jobs and what hangs on them. */
export const SyncJobsAction: KEZAction = { type: 'action', target: 'snc_jobs' };
export const ReinitAction: KEZAction = { type: 'action', target: 'reinit' };
export const ExportLogAction: KEZAction = { type: 'action', target: 'send_log2' };
