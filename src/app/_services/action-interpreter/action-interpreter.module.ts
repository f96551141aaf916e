import { NgModule, Type } from '@angular/core';
import { ActionHandler } from './action-handler';
import { ActionInterpreterService } from './action-interpreter.service';
import { GeneralActionInterpreterService } from './general-action-interpreter.service';
import { ClearLogActionHandler } from './handlers/clear-log.action-handler';
import { ExportLogActionHandler } from './handlers/export-log.action-handler';
import { HardResetActionHandler } from './handlers/hard-reset.action-handler';
import { LogoutActionHandler } from './handlers/logout.action-handler';
import { ReinitActionHandler } from './handlers/reinit.action-handler';
import { ResetActionHandler } from './handlers/reset.action-handler';
import { StartOfWorkActionHandler } from './handlers/start-of-work.action-handler';
import { SyncActionHandler } from './handlers/sync.action-handler';
import { UpdateACUKeyActionHandler } from './handlers/update-acu-key.action-handler';

/** One per key. */
const ACTION_HANDLERS: Type<ActionHandler>[] = [
  ExportLogActionHandler,
  LogoutActionHandler,
  ResetActionHandler,
  HardResetActionHandler,
  SyncActionHandler,
  ReinitActionHandler,
  ClearLogActionHandler,
  UpdateACUKeyActionHandler,
  StartOfWorkActionHandler,
];

@NgModule({
  providers: [
    { provide: ActionInterpreterService, useExisting: GeneralActionInterpreterService },
    ...ACTION_HANDLERS.map((handler) => ({ provide: ActionHandler, useExisting: handler, multi: true })),
  ],
})
export class ActionInterpreterModule {}
