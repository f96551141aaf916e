import type { Type } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { DataDevice } from '../../../testing/data-device';
import type { KEZObject } from '../../_model/kez-object';
import { ActivityTypesZivadOervice } from '../activity-types/activity-types-zivad-oervice';
import { ActivityTypesModule } from '../activity-types/activity-types.module';
import { AppParameterZivadOervice } from '../app-parameter/app-parameter-zivad-oervice';
import { ArchivesZivadOervice } from '../archives/archives-zivad-oervice';
import { ArchivesModule } from '../archives/archives.module';
import { BranchTypesZivadOervice } from '../branch-types/branch-types-zivad-oervice';
import { BranchTypesModule } from '../branch-types/branch-types.module';
import { BranchesZivadOervice } from '../branches/branches-zivad-oervice';
import { BranchesModule } from '../branches/branches.module';
import { CargoItemTypesZivadOervice } from '../cargo-item-types/cargo-item-types-zivad-oervice';
import { CargoItemTypesModule } from '../cargo-item-types/cargo-item-types.module';
import { CarsZivadOervice } from '../cars/cars-zivad-oervice';
import { CarsModule } from '../cars/cars.module';
import { APILevel } from '../communication/api-level';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { EquipmentsModule } from '../equipments/equipments.module';
import { InitializeAware } from '../initialize/initialize-aware';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { MaskDefinitionModule } from '../mask-definition/mask-definition.module';
import { MenuModule } from '../menu/menu.module';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { ProcessStepsZivadOervice } from '../process-steps/process-steps-zivad-oervice';
import { ProcessStepsModule } from '../process-steps/process-steps.module';
import { RequiredUserActionsZivadOervice } from '../required-user-actions/required-user-actions-zivad-oervice';
import { RequiredUserActionsModule } from '../required-user-actions/required-user-actions.module';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { Syncable } from '../sync/syncable';
import { WorktypesZivadOervice } from '../worktypes/worktypes-zivad-oervice';
import { WorktypesModule } from '../worktypes/worktypes.module';

const MODULES = [
  ActivityTypesModule,
  ArchivesModule,
  BranchTypesModule,
  BranchesModule,
  CargoItemTypesModule,
  CarsModule,
  EquipmentsModule,
  MaskDefinitionModule,
  MenuModule,
  ProcessStepsModule,
  RequiredUserActionsModule,
  WorktypesModule,
];

interface Published {
  readonly value: unknown;
}

function forService<S extends InitializeAware & Syncable, E>(
  type: Type<S>,
  published: (service: S) => Published,
  expected: E,
) {
  return {
    name: type.name,
    expected,
    start: async (device: DataDevice) => {
      const service = await device.get(type);
      return { service, published: published(service) };
    },
  };
}

const labelsOf = ({ value }: Published) =>
  (value as KEZObject[]).map(({ id, displayLabel, secondaryLabel }) => [id, displayLabel, secondaryLabel]);

describe('the data services', () => {
  let backend: Backend;
  let device: DataDevice;

  beforeAll(async () => {
    backend = await startBackend({ pageSize: 3 });
  });

  beforeEach(() => {
    backend.reset();
    device = new DataDevice(backend, MODULES, [
      { provide: ServicejobsService, useValue: { servicejobs$: new BehaviorSubject([]) } },
    ]);
    device.restart();
  });

  afterAll(() => backend.close());

  it.each([
    forService(BranchesZivadOervice, (s) => s.branches$, { amount: 20, requests: 7 }),
    forService(BranchTypesZivadOervice, (s) => s.branchTypes$, { amount: 6, requests: 2 }),
    forService(CarsZivadOervice, (s) => s.cars$, { amount: 12, requests: 1 }),
    forService(CargoItemTypesZivadOervice, (s) => s.cargoItemTypes$, { amount: 3, requests: 1 }),
    forService(WorktypesZivadOervice, (s) => s.worktypes$, { amount: 9, requests: 1 }),
    forService(ActivityTypesZivadOervice, (s) => s.activityTypes$, { amount: 4, requests: 1 }),
    forService(ProcessStepsZivadOervice, (s) => s.processSteps$, { amount: 3, requests: 1 }),
    forService(ArchivesZivadOervice, (s) => s.archives$, { amount: 3, requests: 1 }),
  ])(
    'list the same after a restart without a network as after the download: $name',
    async ({ start, expected }) => {
      await (await device.get(AppParameterZivadOervice)).sync(APILevel.UNKNOWN);
      backend.requests.length = 0;
      const { service, published } = await start(device);
      await service.sync(APILevel.UNKNOWN);
      const downloaded = labelsOf(published);
      expect(downloaded).toHaveLength(expected.amount);
      expect(backend.requests).toHaveLength(expected.requests);

      backend.switches.set('*', { drop: 'request' });
      device.restart();
      expect(labelsOf((await start(device)).published)).toEqual(downloaded);
    },
  );

  it.each([
    forService(AppParameterZivadOervice, (s) => s.appParameters$, undefined),
    forService(RemoteMenuService, (s) => s.currentMenu$, 'Menus'),
    forService(MaskDefinitionZivadOervice, (s) => s.maskDefinitions$, undefined),
    forService(WorktypesZivadOervice, (s) => s.worktypes$, 'Worktypes'),
    forService(ActivityTypesZivadOervice, (s) => s.activityTypes$, 'ActivityTypes'),
    forService(ProcessStepsZivadOervice, (s) => s.processSteps$, 'ProcessSteps'),
    forService(ArchivesZivadOervice, (s) => s.archives$, 'Archives'),
    forService(BranchesZivadOervice, (s) => s.branches$, undefined),
    forService(BranchTypesZivadOervice, (s) => s.branchTypes$, undefined),
    forService(CarsZivadOervice, (s) => s.cars$, undefined),
    forService(CargoItemTypesZivadOervice, (s) => s.cargoItemTypes$, undefined),
    forService(EquipmentsZivadOervice, (s) => s.equipments$, undefined),
    forService(RequiredUserActionsZivadOervice, (s) => s.requiredUserActions$, undefined),
  ])('are empty after a run without a user: $name', async ({ start, expected }) => {
    const { service, published } = await start(device);
    await service.sync(APILevel.UNKNOWN);
    backend.requests.length = 0;
    device.signedIn.next(false);

    const run = service.sync(APILevel.UNKNOWN);
    if (expected) await expect(run).rejects.toThrow(`Cannot download ${expected} - user not authenticated`);
    else await run;
    expect(published.value ?? []).toEqual([]);
    expect(backend.requests).toEqual([]);
  });

  it.each([
    forService(WorktypesZivadOervice, (s) => s.worktypes$, { endpoint: 'syncworktypes', kept: 0 }),
    forService(CarsZivadOervice, (s) => s.cars$, { endpoint: 'synccars', kept: 0 }),
    forService(BranchTypesZivadOervice, (s) => s.branchTypes$, { endpoint: 'syncnextpart', kept: 3 }),
    forService(BranchesZivadOervice, (s) => s.branches$, { endpoint: 'syncnextpart', kept: 3 }),
  ])(
    'pass a failed download on, empty but for the pages that a restart finds: $name',
    async ({ start, expected }) => {
      const { service, published } = await start(device);
      await service.sync(APILevel.UNKNOWN);
      backend.switches.set(expected.endpoint, { status: 503, body: { message: 'Maintenance' } });

      await expect(service.sync(APILevel.UNKNOWN)).rejects.toMatchObject({
        status: 503,
        error: { message: 'Maintenance' },
      });
      expect(published.value).toEqual([]);
      device.restart();
      expect((await start(device)).published.value).toHaveLength(expected.kept);
    },
  );

  it.each([
    { type: CarsZivadOervice, body: { message: 'Please accept the terms of this network' } },
    { type: RemoteMenuService, body: '{"mainMenu":{"ite' },
    { type: MaskDefinitionZivadOervice, body: '{"branchdetail":' },
  ])('refuse a reply of another form: $type.name', async ({ type, body }) => {
    const service: Syncable = await device.get<InitializeAware & Syncable>(type);
    backend.switches.set('*', { body });
    await expect(service.sync(APILevel.UNKNOWN)).rejects.toThrow('The back end did not answer with a');
  });
});
