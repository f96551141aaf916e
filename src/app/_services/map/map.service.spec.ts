/*
 * Checks which objects MapService offers for a client state and a set of parameters, and how the
 * converter marks their precision. Model objects, converter and parameters are real, while the
 * services around them are stubs over the small fixed world below. Branches and jobs are compared
 * by their labels in the order returned; the car comes later through a callback. The parameters
 * decide what is shown, so each case gives only those that differ from the built-in ones.
 */
import { BehaviorSubject } from 'rxjs';
import type { Marker } from 'leaflet';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import { Car } from '../../_model/car';
import { ClientState } from '../../_model/client-state';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { PositionLog } from '../../_model/position-log';
import { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import type { AppParameterService } from '../app-parameter/app-parameter.service';
import type { BranchesService } from '../branches/branches.service';
import type { CarsService } from '../cars/cars.service';
import type { ClientStateService } from '../client-state/client-state.service';
import type { DataTasksService } from '../data-tasks/data-tasks.service';
import type { ServicejobsService } from '../servicejobs/servicejobs.service';
import type { TourStopsService } from '../tour-stop/tour-stops.service';
import { type MapObject, MapPrecision } from './map-object';
import { MapObjectConverter } from './map-object-converter';
import { MapService } from './map.service';

const id = (kezId: number, objRef: string): KEZObjectId => ({ kezId, secondaryId: undefined, objRef });
/**
 * Compares the number alone, so the kind in objRef plays no part. Without a wanted id nothing is
 * found.
 */
const find = <T extends { id: KEZObjectId }>(list: readonly T[], wanted: KEZObjectId | undefined) =>
  list.find((object) => object.id.kezId === wanted?.kezId);

/**
 * The extra fields come last and override the defaults; without them a branch has coordinates and
 * therefore gets a marker.
 */
function branch(number: number, more: object = {}): Branch {
  const place = { id: number, label: 'Town' };
  return Branch.fromDto({
    id: number,
    label: `Branch ${number}`,
    location: place,
    validlatitude: 47,
    validlongitude: 7,
    ...more,
  });
}

/**
 * Without a stop the job belongs to no tour, as job 11, which shows up only as the current job.
 */
function job(number: number, branchId: number, stopId?: number): Servicejob {
  return Servicejob.fromDto({
    id: number,
    label: `Job ${number}`,
    branch: { id: branchId, label: '' },
    ...(stopId && { tourstop: { id: stopId, label: '' }, tour: { id: 1, label: '' } }),
  });
}

/**
 * Branch 4 has no coordinates, which tests that it is listed without a marker.
 */
const BRANCHES = [branch(1), branch(2), branch(3), branch(4, { validlatitude: null, validlongitude: null })];
/**
 * Stop 21 leads to branches 2 and 3, stop 22 to branch 3 again and stop 23 to branch 4. Branch 3
 * is thus met twice on the tour but may be listed once.
 */
const JOBS = [job(11, 1), job(12, 3, 22), job(13, 2, 21), job(14, 3, 21), job(15, 4, 23)];
/** The order of the way. */
const STOPS = [21, 22, 23].map((number) => TourStop.fromDto({ id: number, tour: { id: 1, label: '' } }));
const CARS = [Car.fromDto({ id: 201, label: 'Van' })];

const ON_TOUR = { _tourId: id(1, 'kez/Tour') };
/**
 * Also names the tour, so that hiding the stops can bring up the whole tour instead.
 */
const AT_STOP = { ...ON_TOUR, tourStopId: id(22, 'kez/TourStop') };
const ON_JOB = { serviceJobId: id(11, 'kez/ServiceJob'), branchId: id(1, 'kez/Branch') };

describe('MapService', () => {
  let carPosition: PositionLog | null;
  let askedCars: number[];

  beforeEach(() => {
    carPosition = PositionLog.fromDto({ latitude: 47.5, longitude: 7.5 });
    askedCars = [];
  });

  // The service and its converter get the same client state, as the converter looks up the car
  // used last in it.
  function serviceFor(state: object, parameters: object): MapService {
    const stateService = {
      theState: new BehaviorSubject(new ClientState(state)),
    } as unknown as ClientStateService;
    const appParameters$ = new BehaviorSubject(new AppParameter(parameters));
    return new MapService(
      stateService,
      { getBranchById: (wanted) => find(BRANCHES, wanted) } as BranchesService,
      {
        servicejobs$: new BehaviorSubject(JOBS),
        getServiceJobById: (wanted) => find(JOBS, wanted),
        getServiceJobsForTourStopId: (stop) =>
          JOBS.filter(({ tourStop }) => tourStop?.id.kezId === stop?.kezId),
      } as ServicejobsService,
      { getTourStopsByTourId: () => STOPS } as unknown as TourStopsService,
      {
        // Notes each request, so that a test can tell a car that was never asked for from one
        // without a position.
        getCarPosition: async (carId) => {
          askedCars.push(carId);
          return carPosition;
        },
      } as DataTasksService,
      new MapObjectConverter(
        { appParameters$ } as unknown as AppParameterService,
        { getCarById: (wanted) => find(CARS, wanted) } as CarsService,
        stateService,
      ),
    );
  }

  // Takes texts as well as booleans, because a flag may come as either and both must have the same
  // effect.
  const show = (name: string, isShown: boolean | string) => ({ [`kezmc.map.show-${name}`]: isShown });

  // Each row gives the client state, the parameters and the labels expected in order. A flag that
  // is neither true nor false, such as 'maybe', must leave the result as it is without that flag.
  it.each<[string, object, object, string[]]>([
    ['nothing to see', {}, {}, []],
    ['a job at the current branch', ON_JOB, {}, ['Branch 1', 'Job 11']],
    [
      'a job without its branch',
      ON_JOB,
      { ...show('branch', 'false'), ...show('job-branch', false) },
      ['Job 11'],
    ],
    ['a whole tour, each branch once', ON_TOUR, {}, ['Branch 2', 'Branch 3', 'Branch 4']],
    ['the current stop', AT_STOP, {}, ['Branch 3']],
    [
      'the whole tour in place of the stop',
      AT_STOP,
      show('tourstops', 'false'),
      ['Branch 2', 'Branch 3', 'Branch 4'],
    ],
    ['neither', AT_STOP, { ...show('tourstops', false), ...show('tour', false) }, []],
    ['a flag that is none', ON_TOUR, show('tour', 'maybe'), ['Branch 2', 'Branch 3', 'Branch 4']],
  ])('shows %s', (_, state, parameters, labels) => {
    const objects = serviceFor(state, parameters).getCurrentlyAvailableMapObjects(() => {});
    expect(objects.map(({ text }) => text)).toEqual(labels);
    // Holds trivially in rows without branch 4; where it is listed, it must have no marker.
    expect(objects.find(({ text }) => text === 'Branch 4')?.marker).toBeUndefined();
  });

  it('asks for the car only when it is to be shown, and hands it over once', async () => {
    const state = { lastUsedCarId: id(201, 'kez/Car') };
    const arrived: MapObject[] = [];
    // Without the parameter the car stays hidden, and its position is not even requested.
    serviceFor(state, {}).getCurrentlyAvailableMapObjects((car) => arrived.push(car));
    expect(askedCars).toEqual([]);

    const service = serviceFor(state, show('car', 'true'));
    // The list is returned before the position is there, so it is empty and the car arrives
    // through the callback.
    expect(service.getCurrentlyAvailableMapObjects((car) => arrived.push(car))).toEqual([]);
    await vi.waitFor(() => expect(arrived).toHaveLength(1));
    expect(arrived[0]).toMatchObject({ text: 'Van', object: CARS[0] });
    expect(arrived[0]?.marker?.getLatLng()).toMatchObject({ lat: 47.5, lng: 7.5 });

    // With no position there is nothing to hand over, so the count stays at the one car from
    // before.
    carPosition = null;
    service.getCurrentlyAvailableMapObjects((car) => arrived.push(car));
    await Promise.resolve();
    expect(arrived).toHaveLength(1);
    // One request for each of the two calls that show the car: the position is asked for anew and
    // not remembered.
    expect(askedCars).toEqual([201, 201]);
  });

  // The two marks come as booleans, as texts or not at all. The last row contradicts itself:
  // manual but not precise gives MANUAL, yet keeps the class of an imprecise position.
  it.each([
    [true, true, MapPrecision.MANUAL, ''],
    ['false', 'true', MapPrecision.ADDRESS, 'possiblyInprecisePosition'],
    [undefined, undefined, MapPrecision.UNKNOWN, 'inprecisePosition'],
    ['true', 'false', MapPrecision.MANUAL, 'inprecisePosition'],
  ])('marks how sure a position is (manual %s, precise %s)', (manual, precise, precision, className) => {
    // No parameters have arrived, so the built-in ones apply. Empty stubs are enough for the rest,
    // as converting a branch touches neither cars nor client state.
    const converter = new MapObjectConverter(
      { appParameters$: new BehaviorSubject(undefined) } as unknown as AppParameterService,
      {} as CarsService,
      {} as ClientStateService,
    );
    const object = converter.convertKEZObjectToMapObject(
      branch(9, { geodataismanual: manual, geodataisaddresspreciseormanual: precise }),
    );
    expect(object).toMatchObject({ precision });
    const marker: Marker | undefined = object?.marker;
    // Unless a parameter allows it, a position cannot be corrected by dragging.
    expect(marker?.options.draggable).toBe(false);
    // The first row has no class of its own, so the trim must leave plain 'branchPosition' without
    // a trailing blank.
    expect(marker?.getIcon().options).toMatchObject({
      className: `branchPosition ${className}`.trim(),
      iconSize: [30, 30],
    });
  });
});
