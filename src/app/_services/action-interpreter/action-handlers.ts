import type { Type } from '@angular/core';
import type { ActionHandler } from './action-handler';
import { ClearLogActionHandler } from './handlers/clear-log.action-handler';
import { ExportLogActionHandler } from './handlers/export-log.action-handler';
import { HardResetActionHandler } from './handlers/hard-reset.action-handler';
import { HomeActionHandler } from './handlers/home.action-handler';
import { LogoutActionHandler } from './handlers/logout.action-handler';
import { NavigateDoActionHandler } from './handlers/navigate-do.action-handler';
import { NavigateWoActionHandler } from './handlers/navigate-wo.action-handler';
import { ReinitActionHandler } from './handlers/reinit.action-handler';
import { RequestBluetoothPermissionActionHandler } from './handlers/request-bluetooth-permission.action-handler';
import { ResetActionHandler } from './handlers/reset.action-handler';
import { StartNavigateActionHandler } from './handlers/start-navigate.action-handler';
import { StartOfWorkActionHandler } from './handlers/start-of-work.action-handler';
import { SyncDeficiencyActionHandler } from './handlers/sync-deficiency.action-handler';
import { SyncExtFilesActionHandler } from './handlers/sync-ext-files.action-handler';
import { SyncJobSectionsActionHandler } from './handlers/sync-job-sections.action-handler';
import { SyncJobsActionHandler } from './handlers/sync-jobs.action-handler';
import { SyncPeripheralsActionHandler } from './handlers/sync-peripherals.action-handler';
import { SyncPinsActionHandler } from './handlers/sync-pins.action-handler';
import { SyncTagStatesActionHandler } from './handlers/sync-tag-states.action-handler';
import { SyncActionHandler } from './handlers/sync.action-handler';
import { UpdateACUKeyActionHandler } from './handlers/update-acu-key.action-handler';

/**
 * Who runs the actions of the type "action", by their target. Loaded with the first action: much of the app hangs on
 * them.
 */
export const ACTION_HANDLERS: ReadonlyMap<string, Type<ActionHandler>> = new Map<string, Type<ActionHandler>>(
  [
    ['send_log2', ExportLogActionHandler],
    ['logout', LogoutActionHandler],
    ['navigate-do', NavigateDoActionHandler],
    ['navigate-wo', NavigateWoActionHandler],
    ['reset', ResetActionHandler],
    ['hardreset', HardResetActionHandler],
    ['start-navigate', StartNavigateActionHandler],
    ['sow', StartOfWorkActionHandler],
    ['sync', SyncActionHandler],
    ['snc_jobs', SyncJobsActionHandler],
    ['snc_pins', SyncPinsActionHandler],
    ['snc_deficiencytickets', SyncDeficiencyActionHandler],
    ['home', HomeActionHandler],
    ['snc_tag_states', SyncTagStatesActionHandler],
    ['reinit', ReinitActionHandler],
    ['snc_extfiles', SyncExtFilesActionHandler],
    ['request_bt_permission', RequestBluetoothPermissionActionHandler],
    ['snc_peripherals', SyncPeripheralsActionHandler],
    ['snc_jobsections', SyncJobSectionsActionHandler],
    ['updateacukey', UpdateACUKeyActionHandler],
    ['clear_log', ClearLogActionHandler],
  ],
);
