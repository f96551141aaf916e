import { importProvidersFrom } from '@angular/core';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DatabaseFiles, MemorySQLiteService } from '../../../testing/memory-sqlite';
import { TestDevice } from '../../../testing/server-link';
import { SQLiteService } from '../../_platform/sqlite/sqlite.service';
import { ActivityTypesModule } from '../activity-types/activity-types.module';
import { AppParameterModule } from '../app-parameter/app-parameter.module';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ArchivesModule } from '../archives/archives.module';
import { AuthenticationService } from '../authentication/authentication.service';
import { BadgesModule } from '../badges/badges.module';
import { BranchTypesModule } from '../branch-types/branch-types.module';
import { BranchesModule } from '../branches/branches.module';
import { BranchesService } from '../branches/branches.service';
import { CarsModule } from '../cars/cars.module';
import { EmployeeModule } from '../employee/employee.module';
import { EmployeeService } from '../employee/employee.service';
import { EquipmentsModule } from '../equipments/equipments.module';
import { InitializeStatus } from '../initialize/initialize-aware';
import { InitializeModule } from '../initialize/initialize.module';
import { InitializeService } from '../initialize/initialize.service';
import { MaskDefinitionModule } from '../mask-definition/mask-definition.module';
import { MenuModule } from '../menu/menu.module';
import { MenuService } from '../menu/menu.service';
import { NetworkModule } from '../network/network.module';
import { PersistenceModule } from '../persistence/persistence.module';
import { PreferencesModule } from '../preferences/preferences.module';
import { ProcessStepsModule } from '../process-steps/process-steps.module';
import { ReasonsModule } from '../reasons/reasons.module';
import { RemoteActionModule } from '../remote-action/remote-action.module';
import { ResetterModule } from '../reset/resetter.module';
import { ResetterService } from '../reset/resetter.service';
import { TranslationsModule } from '../translations/translations.module';
import { WorktypesModule } from '../worktypes/worktypes.module';
import { SyncModule } from './sync.module';
import { SyncService } from './sync.service';

const MODULES = importProvidersFrom(
  ActivityTypesModule,
  AppParameterModule,
  ArchivesModule,
  BadgesModule,
  BranchTypesModule,
  BranchesModule,
  CarsModule,
  EmployeeModule,
  EquipmentsModule,
  InitializeModule,
  MaskDefinitionModule,
  MenuModule,
  NetworkModule,
  PersistenceModule,
  PreferencesModule,
  ProcessStepsModule,
  ReasonsModule,
  RemoteActionModule,
  ResetterModule,
  SyncModule,
  TranslationsModule,
  WorktypesModule,
);

describe('the data of a device', () => {
  const files = new DatabaseFiles();
  const device = new TestDevice();
  let backend: Backend;

  async function startApp(): Promise<void> {
    device.start(MODULES, { provide: SQLiteService, useFactory: () => new MemorySQLiteService(files) });
    const { appStatus$ } = device.get(InitializeService);
    await vi.waitFor(() => expect(appStatus$.value).toBe(InitializeStatus.INITIALIZED));
  }

  const published = () => [
    device.get(AppParameterService).appParameters$.value?.['kezmc.mode.jobsource'],
    device.get(MenuService).currentMenu$.value?.mainMenu?.type,
    device.get(BranchesService).branches$.value.length,
    device.get(EmployeeService).employees$.value?.length,
  ];

  beforeAll(async () => {
    backend = await startBackend();
  });

  afterAll(() => backend.close());

  it('comes from the server, survives a restart and goes with the user', async () => {
    await startApp();
    await device.signIn(backend);
    await device.get(SyncService).sync(true);
    expect(device.alerts.alerts).toEqual([]);
    const downloaded = published();
    expect(downloaded).toEqual([expect.any(String), 'homescreen', expect.any(Number), expect.any(Number)]);

    await startApp();
    expect(published()).toEqual(downloaded);
    expect(device.get(SyncService).isAppOutOfSync$.value).toBe(false);

    await device.get(ResetterService).clear();
    await device.alerts.tap('Bestätigen');
    await vi.waitFor(() => expect(published()).toEqual([undefined, undefined, 0, undefined]));
    expect(device.get(AuthenticationService).authenticationState.value).toBe(false);
  });
});
