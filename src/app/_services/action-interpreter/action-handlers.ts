/*
 * Ties the target of an action to the handler class that runs it. The table holds classes and not
 * instances, so nothing is built here: a look-up gives a type for the injector, or undefined for a
 * target that is not listed. New targets go into the plain object; the exported map is made from
 * it once, when the module is first evaluated, and does not follow later changes. The imports are
 * static, so whoever loads this table loads the handlers all together, with what they depend on.
 */
import type { Type } from '@angular/core';
import type { ActionHandler } from './action-handler';
import { ChangeOfServicejobActionHandler } from './handlers/change-of-servicejob.action-handler';
import { ChangeTourActionHandler } from './handlers/change-tour.action-handler';
import { ClearLogActionHandler } from './handlers/clear-log.action-handler';
import { DriverPassengerIdentificationActionHandler } from './handlers/driver-passenger-identification.action-handler';
import { EndOfPauseActionHandler } from './handlers/end-of-pause.action-handler';
import { EndOfRestingPauseActionHandler } from './handlers/end-of-resting-pause.action-handler';
import { EndOfServicejobActionHandler } from './handlers/end-of-servicejob.action-handler';
import { EndOfSteeringPauseActionHandler } from './handlers/end-of-steering-pause.action-handler';
import { EndOfWaitActionHandler } from './handlers/end-of-wait.action-handler';
import { EndOfWorkActionHandler } from './handlers/end-of-work.action-handler';
import { ExportLogActionHandler } from './handlers/export-log.action-handler';
import { FinishTourActionHandler } from './handlers/finish-tour.action-handler';
import { FinishedServicejobActionHandler } from './handlers/finished-servicejob.action-handler';
import { HardResetActionHandler } from './handlers/hard-reset.action-handler';
import { HomeActionHandler } from './handlers/home.action-handler';
import { LogTerminalConnectionProblemActionHandler } from './handlers/log-terminal-connection-problem.action-handler';
import { LogoutActionHandler } from './handlers/logout.action-handler';
import { MileageActionHandler } from './handlers/mileage.action-handler';
import { NavigateDoActionHandler } from './handlers/navigate-do.action-handler';
import { NavigateWoActionHandler } from './handlers/navigate-wo.action-handler';
import { NotifyTravelEndActionHandler } from './handlers/notify-travel-end.action-handler';
import { NotifyTravelStartActionHandler } from './handlers/notify-travel-start.action-handler';
import { OpenExtFileActionHandler } from './handlers/open-ext-file.action-handler';
import { OpenTempFileActionHandler } from './handlers/open-temp-file.action-handler';
import { PassengerTripEndActionHandler } from './handlers/passenger-trip-end.action-handler';
import { PhotoGalleryActionHandler } from './handlers/photo-gallery.action-handler';
import { PhotodocuActionHandler } from './handlers/photodocu.action-handler';
import {
  PopoverJobSectionInstanceDynFormActionHandler,
  PopoverMultiInstanceDynFormActionHandler,
} from './handlers/popover-dyn-form.action-handlers';
import { ReinitActionHandler } from './handlers/reinit.action-handler';
import { RequestBluetoothPermissionActionHandler } from './handlers/request-bluetooth-permission.action-handler';
import { ResetActionHandler } from './handlers/reset.action-handler';
import { StartNavigateActionHandler } from './handlers/start-navigate.action-handler';
import { StartOfPauseActionHandler } from './handlers/start-of-pause.action-handler';
import { StartOfRestingPauseActionHandler } from './handlers/start-of-resting-pause.action-handler';
import { StartOfServicejobActionHandler } from './handlers/start-of-servicejob.action-handler';
import { StartOfSteeringPauseActionHandler } from './handlers/start-of-steering-pause.action-handler';
import { StartOfTourActionHandler } from './handlers/start-of-tour.action-handler';
import { StartOfWaitActionHandler } from './handlers/start-of-wait.action-handler';
import { StartOfWorkActionHandler } from './handlers/start-of-work.action-handler';
import { StopArrivalActionHandler } from './handlers/stop-arrival.action-handler';
import { SyncDeficiencyActionHandler } from './handlers/sync-deficiency.action-handler';
import { SyncExtFilesActionHandler } from './handlers/sync-ext-files.action-handler';
import { SyncJobSectionsActionHandler } from './handlers/sync-job-sections.action-handler';
import { SyncJobsActionHandler } from './handlers/sync-jobs.action-handler';
import { SyncPeripheralsActionHandler } from './handlers/sync-peripherals.action-handler';
import { SyncPinsActionHandler } from './handlers/sync-pins.action-handler';
import { SyncTagStatesActionHandler } from './handlers/sync-tag-states.action-handler';
import { SyncActionHandler } from './handlers/sync.action-handler';
import { TakeOverTourActionHandler } from './handlers/take-over-tour.action-handler';
import { UpdateACUKeyActionHandler } from './handlers/update-acu-key.action-handler';
import { WorkTypeChangeActionHandler } from './handlers/work-type-change.action-handler';

/**
 * Keys are matched exactly: "snc_jobs" finds its handler, "Snc_Jobs" and "sncjobs" do not. They
 * follow no single pattern, so go by the class: fns_jobs runs FinishedServicejobActionHandler,
 * send_log2 ExportLogActionHandler. TypeScript refuses a key written twice in this literal, which
 * it would not do for a list of pairs. Look targets up in the map below and not here:
 * HANDLERS['constructor'] would give the function Object, while the map gives undefined. The
 * target "ok" is not listed, although the interpreter accepts it and does nothing.
 */
const HANDLERS: Readonly<Record<string, Type<ActionHandler>>> = {
  cosj: ChangeOfServicejobActionHandler,
  eop: EndOfPauseActionHandler,
  eosj: EndOfServicejobActionHandler,
  eowait: EndOfWaitActionHandler,
  eow: EndOfWorkActionHandler,
  send_log2: ExportLogActionHandler,
  logout: LogoutActionHandler,
  'navigate-do': NavigateDoActionHandler,
  'navigate-wo': NavigateWoActionHandler,
  nte: NotifyTravelEndActionHandler,
  nts: NotifyTravelStartActionHandler,
  reset: ResetActionHandler,
  hardreset: HardResetActionHandler,
  'start-navigate': StartNavigateActionHandler,
  sop: StartOfPauseActionHandler,
  sosj: StartOfServicejobActionHandler,
  sowait: StartOfWaitActionHandler,
  sow: StartOfWorkActionHandler,
  sync: SyncActionHandler,
  snc_jobs: SyncJobsActionHandler,
  snc_pins: SyncPinsActionHandler,
  snc_deficiencytickets: SyncDeficiencyActionHandler,
  wtc: WorkTypeChangeActionHandler,
  home: HomeActionHandler,
  popovermultiinstancedynform: PopoverMultiInstanceDynFormActionHandler,
  popoverjobsectioninstancedynform: PopoverJobSectionInstanceDynFormActionHandler,
  takeovertour: TakeOverTourActionHandler,
  finishtour: FinishTourActionHandler,
  photodocu: PhotodocuActionHandler,
  snc_tag_states: SyncTagStatesActionHandler,
  photogallery: PhotoGalleryActionHandler,
  reinit: ReinitActionHandler,
  dpidentification: DriverPassengerIdentificationActionHandler,
  snc_extfiles: SyncExtFilesActionHandler,
  open_extfile: OpenExtFileActionHandler,
  request_bt_permission: RequestBluetoothPermissionActionHandler,
  snc_peripherals: SyncPeripheralsActionHandler,
  sot: StartOfTourActionHandler,
  changetour: ChangeTourActionHandler,
  stoparrival: StopArrivalActionHandler,
  fns_jobs: FinishedServicejobActionHandler,
  snc_jobsections: SyncJobSectionsActionHandler,
  updateacukey: UpdateACUKeyActionHandler,
  passengertripend: PassengerTripEndActionHandler,
  clear_log: ClearLogActionHandler,
  logterminalconnectionproblem: LogTerminalConnectionProblemActionHandler,
  open_tempfile: OpenTempFileActionHandler,
  sosp: StartOfSteeringPauseActionHandler,
  eosp: EndOfSteeringPauseActionHandler,
  sorp: StartOfRestingPauseActionHandler,
  eorp: EndOfRestingPauseActionHandler,
  mileage: MileageActionHandler,
};

/**
 * Who runs the actions of the type "action", by their target. Loaded with the first action: much of the app hangs on
 * them. A map, so that no target finds an inherited member.
 */
export const ACTION_HANDLERS: ReadonlyMap<string, Type<ActionHandler>> = new Map(Object.entries(HANDLERS));
