/*
 * Puts together the root injector that the app is started with. AREAS lists the modules of the
 * single areas, and `importProvidersFrom` takes their providers into the one root injector, so a
 * service bound there is shared by the whole app. The configuration adds the framework's parts
 * around them: change detection, HTTP, router, service worker, texts and language. An abstract
 * service whose module is absent from AREAS is noticed only when something asks for it at run
 * time, not when the code is compiled.
 */
import { provideHttpClient } from '@angular/common/http';
import {
  ApplicationConfig,
  ErrorHandler,
  importProvidersFrom,
  isDevMode,
  LOCALE_ID,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  provideZonelessChangeDetection,
} from '@angular/core';
import {
  provideRouter,
  RouteReuseStrategy,
  withComponentInputBinding,
  withDisabledInitialNavigation,
} from '@angular/router';
import { provideServiceWorker } from '@angular/service-worker';
import { Capacitor } from '@capacitor/core';
import { IonicRouteStrategy } from '@ionic/angular/ionic-route-strategy';
import { provideIonicAngular } from '@ionic/angular/provide';
import { TokenIdPageModal } from './_pages/token-id/token-id-page-modal';
import { APP_ROUTES } from './_routing/app.routes';
import { ActionInterpreterModule } from './_services/action-interpreter/action-interpreter.module';
import { ActivityTypesModule } from './_services/activity-types/activity-types.module';
import { AppParameterModule } from './_services/app-parameter/app-parameter.module';
import { AppServiceModule } from './_services/app/app-service.module';
import { TokenIdPagePresenter } from './_services/app/token-id-page-presenter';
import { ArchivesModule } from './_services/archives/archives.module';
import { AuthenticationModule } from './_services/authentication/authentication.module';
import { BadgesModule } from './_services/badges/badges.module';
import { BarcodeParserModule } from './_services/barcode-parser/barcode-parser.module';
import { BillOfQuantitiesPositionsModule } from './_services/bill-of-quantities-positions/bill-of-quantities-positions.module';
import { BillOfQuantitiesModule } from './_services/bill-of-quantities/bill-of-quantities.module';
import { BranchTypesModule } from './_services/branch-types/branch-types.module';
import { BranchesModule } from './_services/branches/branches.module';
import { CargoItemTypesModule } from './_services/cargo-item-types/cargo-item-types.module';
import { CargoItemsModule } from './_services/cargo-items/cargo-items.module';
import { CarsModule } from './_services/cars/cars.module';
import { ClientStateModule } from './_services/client-state/client-state.module';
import { CommunicationModule } from './_services/communication/communication.module';
import { CredentialsModule } from './_services/credentials/credentials.module';
import { CustomerLanguageResolverModule } from './_services/customer-language-resolver/customer-language-resolver.module';
import { DataTasksModule } from './_services/data-tasks/data-tasks.module';
import { DeficiencyTicketsModule } from './_services/deficiency-ticket/deficiency-tickets.module';
import { DynFormsModule } from './_services/dyn-forms/dyn-forms.module';
import { EmpJobMappingsModule } from './_services/emp-job-mapping/emp-job-mappings.module';
import { EmployeeModule } from './_services/employee/employee.module';
import { EquipmentsModule } from './_services/equipments/equipments.module';
import { KezErrorHandler } from './_services/error-handler/kez-error-handler';
import { NOXErrorHandlerModule } from './_services/error-handler/nox-error-handler.module';
import { ExtFilesModule } from './_services/ext-files/ext-files.module';
import { InitializeModule } from './_services/initialize/initialize.module';
import { JobSectionsModule } from './_services/job-section/job-sections.module';
import { LocationModule } from './_services/location/location.module';
import { LoggingModule } from './_services/logging/logging.module';
import { MaskDefinitionModule } from './_services/mask-definition/mask-definition.module';
import { MaterialDemandInfosServiceModule } from './_services/material-demand-infos/material-demand-infos-service.module';
import { MaterialsModule } from './_services/materials/materials.module';
import { MenuModule } from './_services/menu/menu.module';
import { NetworkModule } from './_services/network/network.module';
import { OrderItemsModule } from './_services/order-items/order-items.module';
import { PeripheralsServiceModule } from './_services/peripherals/peripherals-service.module';
import { PersistenceModule } from './_services/persistence/persistence.module';
import { PinTypesModule } from './_services/pin-types/pin-types.module';
import { PinsModule } from './_services/pins/pins.module';
import { PlaceholderParserModule } from './_services/placeholder-parser/placeholder-parser.module';
import { PostProcessorModule } from './_services/post-processors/post-processor.module';
import { PreferencesModule } from './_services/preferences/preferences.module';
import { ProcessStepsModule } from './_services/process-steps/process-steps.module';
import { PushNotificationsModule } from './_services/push-notifications/push-notifications.module';
import { ReasonsModule } from './_services/reasons/reasons.module';
import { RemoteActionModule } from './_services/remote-action/remote-action.module';
import { RequiredUserActionsModule } from './_services/required-user-actions/required-user-actions.module';
import { ResetterModule } from './_services/reset/resetter.module';
import { ResourceManagerModule } from './_services/resource-manager/resource-manager.module';
import { JobDownloadModule } from './_services/servicejobs/job-download.module';
import { ServicejobsModule } from './_services/servicejobs/servicejobs.module';
import { StockModule } from './_services/stock/stock.module';
import { SyncModule } from './_services/sync/sync.module';
import { TagStatesModule } from './_services/tag-states/tag-states.module';
import { TagTemplatesElementsModule } from './_services/tag-templates-elements/tag-templates-elements.module';
import { TagTemplatesModule } from './_services/tag-templates/tag-templates.module';
import { provideTexts } from './_services/texts/provide-texts';
import { TourStopsModule } from './_services/tour-stop/tour-stops.module';
import { TourModule } from './_services/tour/tour.module';
import { TranslationsModule } from './_services/translations/translations.module';
import { RequiredUserActionValidatorModule } from './_services/user-action-validator/required-user-action-validator.module';
import { VisibilityModule } from './_services/visibility/visibility.module';
import { WorktypesModule } from './_services/worktypes/worktypes.module';
import { SharedModule } from './_util/shared.module';
import { prepareLanguage, supportedLocale } from './locale';

/** Each binds the abstract services of its area. */
export const AREAS = [
  ActionInterpreterModule,
  ActivityTypesModule,
  AppParameterModule,
  AppServiceModule,
  ArchivesModule,
  AuthenticationModule,
  BadgesModule,
  BarcodeParserModule,
  BillOfQuantitiesModule,
  BillOfQuantitiesPositionsModule,
  BranchTypesModule,
  BranchesModule,
  CargoItemTypesModule,
  CargoItemsModule,
  CarsModule,
  ClientStateModule,
  CommunicationModule,
  CredentialsModule,
  CustomerLanguageResolverModule,
  DataTasksModule,
  DeficiencyTicketsModule,
  DynFormsModule,
  EmpJobMappingsModule,
  EmployeeModule,
  EquipmentsModule,
  ExtFilesModule,
  InitializeModule,
  JobDownloadModule,
  JobSectionsModule,
  LocationModule,
  LoggingModule,
  MaskDefinitionModule,
  MaterialDemandInfosServiceModule,
  MaterialsModule,
  MenuModule,
  NOXErrorHandlerModule,
  NetworkModule,
  OrderItemsModule,
  PeripheralsServiceModule,
  PersistenceModule,
  PinTypesModule,
  PinsModule,
  PlaceholderParserModule,
  PostProcessorModule,
  PreferencesModule,
  ProcessStepsModule,
  PushNotificationsModule,
  ReasonsModule,
  RemoteActionModule,
  RequiredUserActionValidatorModule,
  RequiredUserActionsModule,
  ResetterModule,
  ResourceManagerModule,
  ServicejobsModule,
  SharedModule,
  StockModule,
  SyncModule,
  TagStatesModule,
  TagTemplatesElementsModule,
  TagTemplatesModule,
  TourModule,
  TourStopsModule,
  TranslationsModule,
  VisibilityModule,
  WorktypesModule,
];

/**
 * For a token that is provided twice, the later entry wins, so the single bindings after the areas
 * take precedence over them. Without zones, a screen is redrawn only after a signal, a template
 * event or an explicit mark; a plain field set in a timer changes nothing visible. Uncaught errors
 * and rejections of the window go to `ErrorHandler` too, and `useExisting` makes that the same
 * `KezErrorHandler` instance that others inject. As the router does not navigate by itself at the
 * start, the first page appears only once code navigates. The worker is registered after five
 * seconds.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    provideHttpClient(),
    // Modals get their inputs as signals.
    provideIonicAngular({ useSetInputAPI: true }),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    // The stored sign-in decides on the first page, whatever the address.
    provideRouter(APP_ROUTES, withDisabledInitialNavigation(), withComponentInputBinding()),
    // Late, since it fetches all files of the app at once: the first screens come first. Not on a phone, which has
    // them all and would see those of the last version after an update.
    provideServiceWorker('offline-worker.js', {
      enabled: !isDevMode() && !Capacitor.isNativePlatform(),
      registrationStrategy: 'registerWithDelay:5000',
    }),
    provideTexts(),
    provideAppInitializer(prepareLanguage),
    importProvidersFrom(AREAS),
    { provide: ErrorHandler, useExisting: KezErrorHandler },
    { provide: LOCALE_ID, useFactory: () => supportedLocale(navigator.language) },
    { provide: TokenIdPagePresenter, useExisting: TokenIdPageModal },
  ],
};
