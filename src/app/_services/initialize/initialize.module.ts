/*
 * Registers the start-up services under the one token `InitializeAware`, so that
 * `InitializeService` can inject them as an array without knowing their classes. The array keeps
 * the order of the list below, and `InitializeService` awaits each `initializeCompleted` before it
 * calls the next, so moving an entry changes what has already run when a service's turn comes.
 * Reloading goes through the services in the same order. A service missing from the list is
 * neither waited for nor completed by `InitializeService`. Each `serviceName` must be unique,
 * because the statuses are kept in a map by that name and a duplicate would replace the earlier
 * entry.
 */
import { NgModule, Type } from '@angular/core';
import { ActivityTypesZivadOervice } from '../activity-types/activity-types-zivad-oervice';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { ArchivesZivadOervice } from '../archives/archives-zivad-oervice';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { BillOfQuantitiesPositionsZivadOervice } from '../bill-of-quantities-positions/bill-of-quantities-positions-zivad-oervice';
import { BillOfQuantitiesZivadOervice } from '../bill-of-quantities/bill-of-quantities-zivad-oervice';
import { BranchTypesZivadOervice } from '../branch-types/branch-types-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { CredentialsZivadOervice } from '../credentials/credentials-zivad-oervice';
import { DeficiencyTicketsZivadOervice } from '../deficiency-ticket/deficiency-tickets-zivad-oervice';
import { DynFormsZivadOervice } from '../dyn-forms/dyn-forms-zivad-oervice';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { EmployeeZivadOervice } from '../employee/employee-zivad-oervice';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { ExtFilesZivadOervice } from '../ext-files/ext-files-zivad-oervice';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { GPSTrackService } from '../gps-track/gps-track.service';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { MaterialDemandInfosZivadOervice } from '../material-demand-infos/material-demand-infos-zivad-oervice';
import { MaterialsZivadOervice } from '../materials/materials-zivad-oervice';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import { PeripheralsZivadOervice } from '../peripherals/peripherals-zivad-oervice';
import { PinTypesZivadOervice } from '../pin-types/pin-types-zivad-oervice';
import { PinsZivadOervice } from '../pins/pins-zivad-oervice';
import { PreferencesZivadOervice } from '../preferences/preferences-zivad-oervice';
import { ProcessStepsZivadOervice } from '../process-steps/process-steps-zivad-oervice';
import { ReasonsZivadOervice } from '../reasons/reasons-zivad-oervice';
import { CachedFifoRemoteActionService } from '../remote-action/cached-fifo-remote-action.service';
import { RequiredUserActionsZivadOervice } from '../required-user-actions/required-user-actions-zivad-oervice';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { StockZivadOervice } from '../stock/stock-zivad-oervice';
import { SyncService } from '../sync/sync.service';
import { TagTemplatesElementsZivadOervice } from '../tag-templates-elements/tag-templates-elements-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { TranslationsZivadOervice } from '../translations/translations-zivad-oervice';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { InitializeAware } from './initialize-aware';

/**
 * The services that must be loaded before the app is ready, in the order of their completion work and of the
 * start-up screen. The synchronisation after an update comes before the services whose work needs new data.
 */
const START_UP_SERVICES: Type<InitializeAware>[] = [
  EmployeeZivadOervice,
  ServicejobsZivadOervice,
  ActivityTypesZivadOervice,
  AppParameterZivadOervice,
  ArchivesZivadOervice,
  BadgesZivadOervice,
  BillOfQuantitiesZivadOervice,
  BillOfQuantitiesPositionsZivadOervice,
  BranchTypesZivadOervice,
  BranchesZivadOervice,
  CargoItemsZivadOervice,
  CargoItemTypesZivadOervice,
  CarsZivadOervice,
  CredentialsZivadOervice,
  DynFormsZivadOervice,
  EmpJobMappingsZivadOervice,
  EquipmentsZivadOervice,
  ExtFilesZivadOervice,
  JobSectionsZivadOervice,
  MaskDefinitionZivadOervice,
  MaterialsZivadOervice,
  RemoteMenuService,
  OrderItemsZivadOervice,
  PinTypesZivadOervice,
  PinsZivadOervice,
  DeficiencyTicketsZivadOervice,
  ProcessStepsZivadOervice,
  ReasonsZivadOervice,
  CachedFifoRemoteActionService,
  StockZivadOervice,
  TourZivadOervice,
  TourStopsZivadOervice,
  WorktypesZivadOervice,
  TagTemplatesElementsZivadOervice,
  SyncService,
  PreferencesZivadOervice,
  PeripheralsZivadOervice,
  RequiredUserActionsZivadOervice,
  TranslationsZivadOervice,
  GPSTrackService,
  MaterialDemandInfosZivadOervice,
];

/**
 * `useExisting` makes the token an alias of the instance that the rest of the app gets when it
 * injects the class. With `useClass` the injector would build a second instance, with its own data
 * and its own `initializeStatus$`, and the app status would follow an object that no screen uses.
 * `multi` collects the entries into an array; without it the last entry would replace the others
 * and a single service would be injected. Injecting the token creates all the listed services that
 * do not exist yet, so none of them can itself inject `InitializeService` without a circular
 * dependency.
 */
@NgModule({
  providers: START_UP_SERVICES.map((service) => ({
    provide: InitializeAware,
    useExisting: service,
    multi: true,
  })),
})
export class InitializeModule {}
