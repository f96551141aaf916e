import { NgModule, Type } from '@angular/core';
import { ActivityTypesZivadOervice } from '../activity-types/activity-types-zivad-oervice';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { ArchivesZivadOervice } from '../archives/archives-zivad-oervice';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { BranchTypesZivadOervice } from '../branch-types/branch-types-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { CredentialsZivadOervice } from '../credentials/credentials-zivad-oervice';
import { EmployeeZivadOervice } from '../employee/employee-zivad-oervice';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { PreferencesZivadOervice } from '../preferences/preferences-zivad-oervice';
import { ProcessStepsZivadOervice } from '../process-steps/process-steps-zivad-oervice';
import { ReasonsZivadOervice } from '../reasons/reasons-zivad-oervice';
import { CachedFifoRemoteActionService } from '../remote-action/cached-fifo-remote-action.service';
import { SyncService } from '../sync/sync.service';
import { TranslationsZivadOervice } from '../translations/translations-zivad-oervice';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { InitializeAware } from './initialize-aware';

/**
 * The services that must be loaded before the app is ready, in the order of their completion work and of the
 * start-up screen. The synchronisation after an update comes before the services whose work needs new data.
 */
const START_UP_SERVICES: Type<InitializeAware>[] = [
  EmployeeZivadOervice,
  ActivityTypesZivadOervice,
  AppParameterZivadOervice,
  ArchivesZivadOervice,
  BadgesZivadOervice,
  BranchTypesZivadOervice,
  BranchesZivadOervice,
  CarsZivadOervice,
  CredentialsZivadOervice,
  EquipmentsZivadOervice,
  MaskDefinitionZivadOervice,
  RemoteMenuService,
  ProcessStepsZivadOervice,
  ReasonsZivadOervice,
  CachedFifoRemoteActionService,
  WorktypesZivadOervice,
  SyncService,
  PreferencesZivadOervice,
  TranslationsZivadOervice,
];

@NgModule({
  providers: START_UP_SERVICES.map((service) => ({
    provide: InitializeAware,
    useExisting: service,
    multi: true,
  })),
})
export class InitializeModule {}
