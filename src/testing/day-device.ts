import { EnvironmentProviders, Provider } from '@angular/core';
import { Subject } from 'rxjs';
import type { Backend } from '../../tools/backend/backend.ts';
import { AppState } from '../app/_platform/app-state/app-state';
import { AppService } from '../app/_services/app/app.service';
import { BadgesModule } from '../app/_services/badges/badges.module';
import { BillOfQuantitiesPositionsModule } from '../app/_services/bill-of-quantities-positions/bill-of-quantities-positions.module';
import { BillOfQuantitiesModule } from '../app/_services/bill-of-quantities/bill-of-quantities.module';
import { BranchesModule } from '../app/_services/branches/branches.module';
import { CargoItemTypesModule } from '../app/_services/cargo-item-types/cargo-item-types.module';
import { CargoItemsModule } from '../app/_services/cargo-items/cargo-items.module';
import { CarsModule } from '../app/_services/cars/cars.module';
import { ClientStateModule } from '../app/_services/client-state/client-state.module';
import { CredentialsModule } from '../app/_services/credentials/credentials.module';
import { DeficiencyTicketsModule } from '../app/_services/deficiency-ticket/deficiency-tickets.module';
import { DynFormsModule } from '../app/_services/dyn-forms/dyn-forms.module';
import { EmpJobMappingsModule } from '../app/_services/emp-job-mapping/emp-job-mappings.module';
import { EmployeeModule } from '../app/_services/employee/employee.module';
import { ExtFilesModule } from '../app/_services/ext-files/ext-files.module';
import { JobSectionsModule } from '../app/_services/job-section/job-sections.module';
import { LocationService } from '../app/_services/location/location.service';
import { MaterialDemandInfosServiceModule } from '../app/_services/material-demand-infos/material-demand-infos-service.module';
import { MaterialsModule } from '../app/_services/materials/materials.module';
import { OrderItemsModule } from '../app/_services/order-items/order-items.module';
import { PinTypesModule } from '../app/_services/pin-types/pin-types.module';
import { PinsModule } from '../app/_services/pins/pins.module';
import { PlaceholderParserModule } from '../app/_services/placeholder-parser/placeholder-parser.module';
import { PreferencesModule } from '../app/_services/preferences/preferences.module';
import { ReasonsModule } from '../app/_services/reasons/reasons.module';
import { JobDownloadModule } from '../app/_services/servicejobs/job-download.module';
import { ServicejobsModule } from '../app/_services/servicejobs/servicejobs.module';
import { StockModule } from '../app/_services/stock/stock.module';
import { TagStatesModule } from '../app/_services/tag-states/tag-states.module';
import { TagTemplatesElementsModule } from '../app/_services/tag-templates-elements/tag-templates-elements.module';
import { TagTemplatesModule } from '../app/_services/tag-templates/tag-templates.module';
import { TourStopsModule } from '../app/_services/tour-stop/tour-stops.module';
import { TourModule } from '../app/_services/tour/tour.module';
import { WorktypesModule } from '../app/_services/worktypes/worktypes.module';
import { DataDevice } from './data-device';
import { provideTestTexts } from './texts';

/**
 * Modules whose providers each DayDevice gets. A service that a test asks for must be provided by
 * one of these, by the base class or by the test's own providers, or Angular's injector throws.
 */
const AREAS = [
  BadgesModule,
  BillOfQuantitiesModule,
  BillOfQuantitiesPositionsModule,
  BranchesModule,
  CargoItemTypesModule,
  CargoItemsModule,
  CarsModule,
  ClientStateModule,
  CredentialsModule,
  DeficiencyTicketsModule,
  DynFormsModule,
  EmpJobMappingsModule,
  EmployeeModule,
  ExtFilesModule,
  JobDownloadModule,
  JobSectionsModule,
  MaterialDemandInfosServiceModule,
  MaterialsModule,
  OrderItemsModule,
  PinTypesModule,
  PinsModule,
  PlaceholderParserModule,
  PreferencesModule,
  ReasonsModule,
  ServicejobsModule,
  StockModule,
  TagStatesModule,
  TagTemplatesElementsModule,
  TagTemplatesModule,
  TourModule,
  TourStopsModule,
  WorktypesModule,
];

/** A device with the areas of the working day. */
export class DayDevice extends DataDevice {
  /**
   * Only isActive$ becomes a property here; providers is a plain parameter, so this.providers in
   * add is the inherited list. The default Subject is created anew for each call, so two devices
   * don't share their activity unless a test passes the same one.
   */
  constructor(
    backend: Backend,
    providers: (Provider | EnvironmentProviders)[] = [],
    readonly isActive$ = new Subject<boolean>(),
  ) {
    super(backend, AREAS, [
      provideTestTexts(),
      { provide: AppService, useValue: { getTokenId: async () => 'token' } satisfies Partial<AppService> },
      {
        provide: LocationService,
        useValue: { getCurrentLocation: async () => undefined } satisfies Partial<LocationService>,
      },
      { provide: AppState, useValue: { isActive: true, changes$: isActive$ } satisfies AppState },
      ...providers,
    ]);
  }

  /** From the next start on. */
  add(provider: Provider): void {
    this.providers.push(provider);
  }
}
