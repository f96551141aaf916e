/*
 * Runs the data services on a `DataDevice` against a back end started for this suite, and checks
 * what they publish after downloads, failures, restarts and interruptions. `forService` turns a
 * service class into a table row, so one test body serves many services. A restart makes earlier
 * service instances obsolete, so the tests call `start` again after it and compare the new
 * instance's data with what was there before. The back end is shared and its switches and lists
 * are changed by the tests, which is why it is reset before each of them.
 */
import type { Type } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { type Backend, startBackend } from '../../../../tools/backend/backend.ts';
import { cargoItemTypes } from '../../../../tools/backend/data/cargo.ts';
import { activityTypes, archives, processSteps, workTypes } from '../../../../tools/backend/data/kinds.ts';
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
import { APILevel, convertToValidApiLevel } from '../communication/api-level';
import { EquipmentsZivadOervice } from '../equipments/equipments-zivad-oervice';
import { EquipmentsModule } from '../equipments/equipments.module';
import { InitializeAware } from '../initialize/initialize-aware';
import { MaskDefinitionZivadOervice } from '../mask-definition/mask-definition-zivad-oervice';
import { MaskDefinitionModule } from '../mask-definition/mask-definition.module';
import { MenuModule } from '../menu/menu.module';
import { RemoteMenuService } from '../menu/remote-menu.service';
import { PinTypesZivadOervice } from '../pin-types/pin-types-zivad-oervice';
import { PinTypesModule } from '../pin-types/pin-types.module';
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
  PinTypesModule,
  ProcessStepsModule,
  RequiredUserActionsModule,
  WorktypesModule,
];

/**
 * Whatever injects `ServicejobsService` here sees an empty list of jobs.
 */
const PROVIDERS = [{ provide: ServicejobsService, useValue: { servicejobs$: new BehaviorSubject([]) } }];

const NEWEST_LEVEL = convertToValidApiLevel(Infinity);

type Company = Backend['company'];

interface Published {
  readonly value: unknown;
}

/**
 * `S` is inferred from the class, so `published` is checked against that service's own members.
 * `expected` is passed through untouched and means something different in each table: a function
 * that picks the records, a text of an error message, or the name of a list.
 */
function forService<S extends InitializeAware & Syncable, E>(
  type: Type<S>,
  published: (service: S) => Published,
  expected: E,
) {
  return {
    name: type.name,
    expected,
    // Deferred and given the device as an argument, because the tables are built before
    // `beforeEach` has created a device, and one test replaces it in a loop.
    start: async (device: DataDevice) => {
      const service = await device.get(type);
      return { service, published: published(service) };
    },
  };
}

/**
 * Compares labels besides ids, as a record read back from the device must also look the same in a
 * list.
 */
const labelsOf = ({ value }: Published) =>
  (value as KEZObject[]).map(({ id, displayLabel, secondaryLabel }) => [id, displayLabel, secondaryLabel]);

/**
 * Keeps the order of the list, so a comparison with `toEqual` checks the sorting too.
 */
const idsOf = ({ value }: Published) => (value as KEZObject[]).map(({ id }) => id.kezId);

describe('the data services', () => {
  let backend: Backend;
  let device: DataDevice;

  beforeAll(async () => {
    // The small page lets even short lists, such as the four records offered further down, go
    // beyond a single page.
    backend = await startBackend({ pageSize: 3 });
  });

  beforeEach(() => {
    backend.reset();
    device = new DataDevice(backend, MODULES, PROVIDERS);
    device.restart();
  });

  afterAll(() => backend.close());

  it.each([
    forService(
      BranchesZivadOervice,
      (s) => s.branches$,
      ({ branches }: Company) => branches,
    ),
    forService(
      BranchTypesZivadOervice,
      (s) => s.branchTypes$,
      ({ branchTypes }: Company) => branchTypes,
    ),
    forService(
      CarsZivadOervice,
      (s) => s.cars$,
      ({ cars }: Company) => cars,
    ),
    forService(
      CargoItemTypesZivadOervice,
      (s) => s.cargoItemTypes$,
      () => cargoItemTypes,
    ),
    forService(
      WorktypesZivadOervice,
      (s) => s.worktypes$,
      () => workTypes,
    ),
    forService(
      ActivityTypesZivadOervice,
      (s) => s.activityTypes$,
      () => activityTypes,
    ),
    forService(
      ProcessStepsZivadOervice,
      (s) => s.processSteps$,
      () => processSteps,
    ),
    forService(
      ArchivesZivadOervice,
      (s) => s.archives$,
      () => archives,
    ),
  ])(
    'list all records, and the same after a restart without a network: $name',
    async ({ start, expected: recordsOf }) => {
      // The app parameters are downloaded before the service under test is created.
      await (await device.get(AppParameterZivadOervice)).sync(APILevel.UNKNOWN);
      const { service, published } = await start(device);
      await service.sync(APILevel.UNKNOWN);
      expect(idsOf(published)).toEqual(recordsOf(backend.company).map(({ id }) => id));
      const downloaded = labelsOf(published);

      // The network goes before the restart, and no sync follows, so the list compared below can
      // come only from what the device has stored.
      backend.switches.set('*', { drop: 'request' });
      device.restart();
      expect(labelsOf((await start(device)).published)).toEqual(downloaded);
    },
  );

  // Where the third argument names something, a sync without a user must reject with that name in
  // its message; the other services must finish quietly.
  it.each([
    forService(AppParameterZivadOervice, (s) => s.appParameters$, ''),
    forService(RemoteMenuService, (s) => s.currentMenu$, 'Menus'),
    forService(MaskDefinitionZivadOervice, (s) => s.maskDefinitions$, ''),
    forService(WorktypesZivadOervice, (s) => s.worktypes$, 'Worktypes'),
    forService(ActivityTypesZivadOervice, (s) => s.activityTypes$, 'ActivityTypes'),
    forService(ProcessStepsZivadOervice, (s) => s.processSteps$, 'ProcessSteps'),
    forService(ArchivesZivadOervice, (s) => s.archives$, 'Archives'),
    forService(BranchesZivadOervice, (s) => s.branches$, ''),
    forService(BranchTypesZivadOervice, (s) => s.branchTypes$, ''),
    forService(CarsZivadOervice, (s) => s.cars$, ''),
    forService(CargoItemTypesZivadOervice, (s) => s.cargoItemTypes$, ''),
    forService(EquipmentsZivadOervice, (s) => s.equipments$, ''),
    forService(PinTypesZivadOervice, (s) => s.pinTypes$, ''),
    forService(RequiredUserActionsZivadOervice, (s) => s.requiredUserActions$, ''),
  ])(
    'keep what they have when the download fails or nobody is signed in: $name',
    async ({ start, expected: refused }) => {
      const { service, published } = await start(device);
      await service.sync(NEWEST_LEVEL);
      const before = published.value;
      expect(before).toBeTruthy();

      backend.switches.set('*', { status: 503, body: { message: 'Maintenance' } });
      await expect(service.sync(NEWEST_LEVEL)).rejects.toMatchObject({
        status: 503,
        error: { message: 'Maintenance' },
      });
      // Emptied in place, since the back end holds this very array. It happens after the failed
      // sync, so that the check below counts just the requests made while signed out.
      backend.requests.length = 0;
      device.signedIn.next(false);
      const run = service.sync(APILevel.UNKNOWN);
      if (refused) await expect(run).rejects.toThrow(`Cannot download ${refused} - user not authenticated`);
      else await run;
      expect(backend.requests).toEqual([]);
      // `toBe` demands the same object: neither the failure nor the missing user may publish
      // anything new. After the restart the objects are new ones, so there `toEqual` has to do.
      expect(published.value).toBe(before);
      device.restart();
      expect((await start(device)).published.value).toEqual(before);
    },
  );

  // `as const` keeps the literal names, with which `backend.company[list]` can be typed.
  it.each([
    forService(CarsZivadOervice, (s) => s.cars$, 'cars' as const),
    forService(BranchTypesZivadOervice, (s) => s.branchTypes$, 'branchTypes' as const),
    forService(BranchesZivadOervice, (s) => s.branches$, 'branches' as const),
  ])('lose nothing when the app ends at any step of a download: $name', async ({ start, expected: list }) => {
    // A copy, because `offer` overwrites the original array and its places would otherwise shift
    // between calls.
    const all: readonly { id: number }[] = [...backend.company[list]];
    // Replaces the content of the back end's list with the records at these places, in this order,
    // and returns their ids. Places beyond the end are left out.
    const offer = (...places: number[]) => {
      const offered = places.flatMap((place) => all[place] ?? []);
      (backend.company[list] as { id: number }[]).splice(0, Infinity, ...offered);
      return offered.map(({ id }) => id);
    };
    // The phases run one after the other; a failing one stops the rest.
    const run = async (service: Syncable) => {
      for (const phase of ['presync', 'sync', 'postsync'] as const) await service[phase](APILevel.UNKNOWN);
    };
    let isDone = false;
    // The second download is cut off after 0 steps, then after 1, 2 and so on, until `runFor`
    // reports that it got to its end. A device of its own for each pass keeps the remains of one
    // interruption out of the next.
    for (let steps = 0; !isDone; steps++) {
      device = new DataDevice(backend, MODULES, PROVIDERS);
      device.restart();
      const { service } = await start(device);
      // The fourth id is not kept: the next offer lacks place 3, so that record may or may not
      // have been deleted when the run is cut off.
      const [first, second, third] = offer(0, 1, 2, 3);
      await run(service);
      const wanted = offer(4, 2, 0, 5, 1);
      isDone = await device.runFor(steps, () => run(service));

      device.restart();
      const { service: next, published } = await start(device);
      // Places 0, 1 and 2 are in both offers and so must survive an interruption at any point.
      // Order and further records are left open here, and the message tells at which step it
      // failed.
      expect(idsOf(published), `${steps} steps`).toEqual(expect.arrayContaining([first, second, third]));
      // A complete run afterwards must repair whatever the interruption left: exactly the offered
      // records in the offered order, both as published and as stored.
      await run(next);
      expect(idsOf(published)).toEqual(wanted);
      device.restart();
      expect(idsOf((await start(device)).published)).toEqual(wanted);
    }
  });

  // Covers well-formed JSON of the wrong shape, such as the notice of a network's login page, as
  // well as JSON that breaks off in the middle.
  it.each([
    { type: CarsZivadOervice, body: { message: 'Please accept the terms of this network' } },
    { type: RemoteMenuService, body: '{"mainMenu":{"ite' },
    { type: RemoteMenuService, body: {} },
    { type: MaskDefinitionZivadOervice, body: '{"branchdetail":' },
  ])('refuse a reply of another form: $type.name', async ({ type, body }) => {
    const service: Syncable = await device.get<InitializeAware & Syncable>(type);
    backend.switches.set('*', { body });
    // `toThrow` with a text looks for a part of the message, so the services may each end it in
    // their own way.
    await expect(service.sync(APILevel.UNKNOWN)).rejects.toThrow('The back end did not answer with a');
  });
});
