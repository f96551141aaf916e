/*
 * Registers the services that take part in a full synchronisation under the single token
 * `Syncable`, so that whoever injects the token gets them as one array. The array keeps the order
 * of the list, and `SyncService` walks it once per phase: all presync calls, then all sync calls,
 * then all postsync calls. A service's place therefore decides what comes before it within a
 * phase, not whether another service has finished. `SyncService` also keys the instances by their
 * `serviceName`; the partial runs find them by that name and skip a name that is not registered.
 * The materials are injected separately and follow after this list.
 */
import { NgModule, Type } from '@angular/core';
import { ActivityTypesZivadOervice } from '../activity-types/activity-types-zivad-oervice';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { ArchivesZivadOervice } from '../archives/archives-zivad-oervice';
import { BranchTypesZivadOervice } from '../branch-types/branch-types-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { DeficiencyTicketsZivadOervice } from '../deficiency-ticket/deficiency-tickets-zivad-oervice';
import { EmployeeZivadOervice } from '../employee/employee-zivad-oervice';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { ExtFilesZivadOervice } from '../ext-files/ext-files-zivad-oervice';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { MaterialDemandInfosZivadOervice } from '../material-demand-infos/material-demand-infos-zivad-oervice';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { PeripheralsZivadOervice } from '../peripherals/peripherals-zivad-oervice';
import { PinTypesZivadOervice } from '../pin-types/pin-types-zivad-oervice';
import { PinsZivadOervice } from '../pins/pins-zivad-oervice';
import { ProcessStepsZivadOervice } from '../process-steps/process-steps-zivad-oervice';
import { RequiredUserActionsZivadOervice } from '../required-user-actions/required-user-actions-zivad-oervice';
import { JobDownloadService } from '../servicejobs/job-download.service';
import { TagStatesZivadOervice } from '../tag-states/tag-states-zivad-oervice';
import { TranslationsZivadOervice } from '../translations/translations-zivad-oervice';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { Syncable } from './syncable';

/**
 * In the order of every phase of a full run: the parameters steer the other downloads, the equipment asks for the
 * branches of the jobs, and the attached files come after everything that carries them.
 */
const SYNCED_SERVICES: Type<Syncable>[] = [
  AppParameterZivadOervice,
  EmployeeZivadOervice,
  RemoteMenuService,
  MaskDefinitionZivadOervice,
  WorktypesZivadOervice,
  ActivityTypesZivadOervice,
  ProcessStepsZivadOervice,
  ArchivesZivadOervice,
  BranchesZivadOervice,
  BranchTypesZivadOervice,
  CarsZivadOervice,
  CargoItemTypesZivadOervice,
  JobDownloadService,
  EquipmentsZivadOervice,
  PinTypesZivadOervice,
  PinsZivadOervice,
  DeficiencyTicketsZivadOervice,
  TagStatesZivadOervice,
  PeripheralsZivadOervice,
  RequiredUserActionsZivadOervice,
  TranslationsZivadOervice,
  JobSectionsZivadOervice,
  MaterialDemandInfosZivadOervice,
  ExtFilesZivadOervice,
];

/**
 * `useExisting` makes each entry an alias of the instance that is injected under the class itself;
 * `useClass` would build a second instance with state of its own. `multi: true` gathers the
 * entries under the token, where otherwise the last one would replace those before it.
 */
@NgModule({
  providers: SYNCED_SERVICES.map((service) => ({ provide: Syncable, useExisting: service, multi: true })),
})
export class SyncModule {}
