/*
 * Gathers what the map can show from the current client state: the branch, the job, the leading
 * branch of that job, and the leading branches of the jobs on the tour stop or tour. Switches read
 * from the converter's parameters leave out single kinds, duplicates are dropped, and the rest is
 * converted and returned at once. The car takes a separate path: its position is fetched
 * asynchronously and reaches the caller through a callback.
 */
import { Injectable } from '@angular/core';
import type { Branch } from '../../_model/branch';
import type { ClientState } from '../../_model/client-state';
import type { Servicejob } from '../../_model/servicejob';
import { convertStringBool } from '../../_util/functions/convert-string-bool';
import { isDefinedAndNotNull, isValueSet } from '../../_util/functions/values';
import { BranchesService } from '../branches/branches.service';
import { ClientStateService } from '../client-state/client-state.service';
import { DataTasksService } from '../data-tasks/data-tasks.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { TourStopsService } from '../tour-stop/tour-stops.service';
import { type CarMapObject, type MapObject, MapObjectType, type PlacedObject } from './map-object';
import { MapObjectConverter } from './map-object-converter';

/** Decides what the map shows of the user's working day. */
@Injectable({ providedIn: 'root' })
export class MapService {
  constructor(
    private readonly clientStateService: ClientStateService,
    private readonly branchesService: BranchesService,
    private readonly servicejobsService: ServicejobsService,
    private readonly tourStopsService: TourStopsService,
    private readonly dataTasksService: DataTasksService,
    private readonly converter: MapObjectConverter,
  ) {}

  /** The car follows later, when the server has told where it is. */
  getCurrentlyAvailableMapObjects(asyncLoadedObject: (car: CarMapObject) => void): MapObject[] {
    // Reads the state once; a later change of state shows only after another call.
    const state = this.clientStateService.theState.value;
    if (!state) return [];
    const carId = state.lastUsedCarId?.kezId;
    // Not awaited, so the returned list never contains the car and does not wait for it.
    if (isValueSet(carId) && this.isShown('car')) void this.loadCar(carId, asyncLoadedObject);
    // An object for which the converter has no map object drops out, because the empty array adds
    // nothing to the flattened list.
    return unique(this.placedObjectsOf(state)).flatMap(
      (object) => this.converter.convertKEZObjectToMapObject(object) ?? [],
    );
  }

  private placedObjectsOf(state: ClientState): PlacedObject[] {
    const job = this.servicejobsService.getServiceJobById(state.serviceJobId);
    // Jobs on the way appear through their leading branch, not as jobs of their own.
    const objects = this.jobsOnTheWay(state).map((jobOfStop) => this.leadingBranchOf(jobOfStop));
    return [
      this.isShown('branch') ? this.branchesService.getBranchById(state.branchId) : undefined,
      this.isShown('job') ? job : undefined,
      this.isShown('job-branch') ? this.leadingBranchOf(job) : undefined,
      ...objects,
    ].filter(isDefinedAndNotNull);
  }

  /** Those of the current stop, else of the whole tour. */
  private jobsOnTheWay({ tourStopId, tourId }: ClientState): Servicejob[] {
    if (tourStopId && this.isShown('tourstops'))
      return this.servicejobsService.getServiceJobsForTourStopId(tourStopId);
    // Also reached when a stop is set but its switch is off; the whole tour is then used if the
    // tour switch allows it.
    if (!tourId || !this.isShown('tour')) return [];
    return this.tourStopsService
      .getTourStopsByTourId(tourId)
      .flatMap(({ id }) => this.servicejobsService.getServiceJobsForTourStopId(id));
  }

  private leadingBranchOf(job: Servicejob | undefined): Branch | undefined {
    return this.branchesService.getBranchById(job?.leadingBranch?.id);
  }

  private async loadCar(carId: number, asyncLoadedObject: (car: CarMapObject) => void): Promise<void> {
    const position = await this.dataTasksService.getCarPosition(carId);
    const car = position && this.converter.convertKEZObjectToMapObject(position);
    // Without a position, or with a converted object of another type, the callback is not called
    // at all.
    if (car?.type === MapObjectType.CAR) asyncLoadedObject(car);
  }

  /**
   * The name completes the parameter key: 'job-branch' reads kezmc.map.show-job-branch.
   */
  private isShown(name: string): boolean {
    return convertStringBool(this.converter.parameters[`kezmc.map.show-${name}`], true);
  }
}

/**
 * The key joins type and id, because a job 5 and a branch 5 are different objects. Of two equal
 * keys the later object wins but takes the place of the first, so a branch that leads several jobs
 * appears once.
 */
function unique(objects: readonly PlacedObject[]): PlacedObject[] {
  return [...new Map(objects.map((object) => [`${object.id.objRef} ${object.getKezId()}`, object])).values()];
}
