/*
 * Registers the services that hold data on the device under the multi token Resetable, so that
 * injecting it yields an array in the order of the list. ResetterService walks this array one
 * service at a time, awaiting each, so the position decides what is already gone when a service
 * has its turn. CredentialsZivadOervice has to come after CachedFifoRemoteActionService: when
 * clearing the queued actions fails, the credentials are skipped, which works only while they are
 * still untouched. A hard reset skips them in any case.
 */
import { NgModule, Type } from '@angular/core';
import { ActivityTypesZivadOervice } from '../activity-types/activity-types-zivad-oervice';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { AppZivadOervice } from '../app/app-zivad-oervice';
import { ArchivesZivadOervice } from '../archives/archives-zivad-oervice';
import { BadgesZivadOervice } from '../badges/badges-zivad-oervice';
import { BranchTypesZivadOervice } from '../branch-types/branch-types-zivad-oervice';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CargoItemsZivadOervice } from '../cargo-items/cargo-items-zivad-oervice';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { GeneralClientStateService } from '../client-state/general-client-state.service';
import { CredentialsZivadOervice } from '../credentials/credentials-zivad-oervice';
import { DeficiencyTicketsZivadOervice } from '../deficiency-ticket/deficiency-tickets-zivad-oervice';
import { DynFormsZivadOervice } from '../dyn-forms/dyn-forms-zivad-oervice';
import { EmpJobMappingsZivadOervice } from '../emp-job-mapping/emp-job-mappings-zivad-oervice';
import { EmployeeZivadOervice } from '../employee/employee-zivad-oervice';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { ExtFilesZivadOervice } from '../ext-files/ext-files-zivad-oervice';
import { FileManagerService } from '../file-manager/file-manager.service';
import { JobSectionsZivadOervice } from '../job-section/job-sections-zivad-oervice';
import { LocalStatusService } from '../local-status/local-status.service';
import { GPSTrackService } from '../gps-track/gps-track.service';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { MaterialDemandInfosZivadOervice } from '../material-demand-infos/material-demand-infos-zivad-oervice';
import { MaterialsZivadOervice } from '../materials/materials-zivad-oervice';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { OrderItemsZivadOervice } from '../order-items/order-items-zivad-oervice';
import { PinTypesZivadOervice } from '../pin-types/pin-types-zivad-oervice';
import { PinsZivadOervice } from '../pins/pins-zivad-oervice';
import { PreferencesZivadOervice } from '../preferences/preferences-zivad-oervice';
import { ProcessStepsZivadOervice } from '../process-steps/process-steps-zivad-oervice';
import { CachedFifoRemoteActionService } from '../remote-action/cached-fifo-remote-action.service';
import { RequiredUserActionsZivadOervice } from '../required-user-actions/required-user-actions-zivad-oervice';
import { ResourceManagerZivadOervice } from '../resource-manager/resource-manager-zivad-oervice';
import { ServicejobsZivadOervice } from '../servicejobs/servicejobs-zivad-oervice';
import { StockZivadOervice } from '../stock/stock-zivad-oervice';
import { TourStopsZivadOervice } from '../tour-stop/tour-stops-zivad-oervice';
import { TourZivadOervice } from '../tour/tour-zivad-oervice';
import { TranslationsZivadOervice } from '../translations/translations-zivad-oervice';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { Resetable } from './resetable';

/**
 * In the order in which they are emptied: the photos go after the queued actions and forms that name them, the user's name
 * after all their work. The Bluetooth devices are missing: they belong to the vehicle and stay paired whoever drives it.
 */
const RESET_SERVICES: Type<Resetable>[] = [
  ActivityTypesZivadOervice,
  AppParameterZivadOervice,
  AppZivadOervice,
  ArchivesZivadOervice,
  BranchTypesZivadOervice,
  BranchesZivadOervice,
  CarsZivadOervice,
  CargoItemTypesZivadOervice,
  CargoItemsZivadOervice,
  GeneralClientStateService,
  DynFormsZivadOervice,
  EmpJobMappingsZivadOervice,
  EmployeeZivadOervice,
  EquipmentsZivadOervice,
  ExtFilesZivadOervice,
  JobSectionsZivadOervice,
  MaskDefinitionZivadOervice,
  RemoteMenuService,
  ProcessStepsZivadOervice,
  PinsZivadOervice,
  PinTypesZivadOervice,
  CachedFifoRemoteActionService,
  ResourceManagerZivadOervice,
  ServicejobsZivadOervice,
  StockZivadOervice,
  TourZivadOervice,
  TourStopsZivadOervice,
  DeficiencyTicketsZivadOervice,
  WorktypesZivadOervice,
  BadgesZivadOervice,
  MaterialsZivadOervice,
  LocalStatusService,
  OrderItemsZivadOervice,
  FileManagerService,
  PreferencesZivadOervice,
  RequiredUserActionsZivadOervice,
  TranslationsZivadOervice,
  GPSTrackService,
  MaterialDemandInfosZivadOervice,
  CredentialsZivadOervice,
];

/**
 * Makes one provider per class, for example { provide: Resetable, useExisting: PinsZivadOervice,
 * multi: true }. With multi, the entries add up to an array instead of the last one replacing the
 * others. With useExisting, the instance that is emptied is the one that other users of the class
 * hold. Angular does not check the type behind useExisting; the element type of the list is what
 * ensures that each class has serviceName, reset and clear. Injecting the token creates all the
 * listed services, and a class listed twice would be emptied twice. ResetterService recognises the
 * credentials and the queued actions by their serviceName strings, so those must keep their
 * values.
 */
@NgModule({
  providers: RESET_SERVICES.map((service) => ({ provide: Resetable, useExisting: service, multi: true })),
})
export class ResetterModule {}
