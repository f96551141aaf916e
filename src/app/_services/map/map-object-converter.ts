/*
 * Turns model objects into what the map shows: a type, a text, the object itself and, where
 * coordinates are known, a Leaflet marker. The class of the object decides the way: a car's
 * position is joined with the car used last, while branches and jobs share one path. Both ways end
 * in createMarker, which reads icon and size from the parameters at that moment, so markers made
 * earlier keep their look when the parameters change.
 */
import { Injectable } from '@angular/core';
import { type LatLngExpression, Marker, type MarkerOptions } from 'leaflet';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import type { KEZObject } from '../../_model/kez-object';
import { PositionLog } from '../../_model/position-log';
import { Servicejob } from '../../_model/servicejob';
import { isDefinedAndNotNull, toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { CarsService } from '../cars/cars.service';
import { ClientStateService } from '../client-state/client-state.service';
import { iconTemplate } from './icon-template';
import {
  type CarMapObject,
  type MapObject,
  MapObjectType,
  type PlacedMapObject,
  type PlacedObject,
  precisionOf,
} from './map-object';

/**
 * The last part of the parameter keys: a branch looks up kezmc.map.icon.branch,
 * kezmc.map.icon-size.branch and kezmc.map.can-edit.branch.
 */
const PARAMETER_NAMES = {
  [MapObjectType.USER]: 'user',
  [MapObjectType.CAR]: 'car',
  [MapObjectType.BRANCH]: 'branch',
  [MapObjectType.JOB]: 'job',
};

/** Gives each kind of object the marker that the server's parameters describe. */
@Injectable({ providedIn: 'root' })
export class MapObjectConverter {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly carsService: CarsService,
    private readonly clientStateService: ClientStateService,
  ) {}

  /** With the built-in values until the server's are there. */
  get parameters(): AppParameter {
    return this.appParameterService.appParameters$.value ?? new AppParameter();
  }

  /** Nothing for an object that has no place on a map. The position of a car stands for the car used last. */
  convertKEZObjectToMapObject(object: KEZObject): MapObject | undefined {
    if (object instanceof PositionLog) return this.fromCarPosition(object);
    if (object instanceof Branch)
      return this.fromPlacedObject(object, MapObjectType.BRANCH, 'branchPosition');
    if (object instanceof Servicejob) return this.fromPlacedObject(object, MapObjectType.JOB, 'jobPosition');
    return undefined;
  }

  /** Whether the user may correct positions of this kind. */
  isEditable(type: MapObjectType): boolean {
    return this.parameters.getBooleanParameter(`kezmc.map.can-edit.${PARAMETER_NAMES[type]}`);
  }

  createMarker(
    type: MapObjectType,
    position: LatLngExpression,
    className: string,
    options?: MarkerOptions,
  ): Marker {
    const name = PARAMETER_NAMES[type];
    const icon = iconTemplate(
      toText(this.parameters[`kezmc.map.icon.${name}`]),
      this.parameters.getNumberParameter(`kezmc.map.icon-size.${name}`),
      { className },
    );
    // The options come last, so an icon given among them would replace the one built here.
    return new Marker(position, { icon, ...options });
  }

  private fromCarPosition({ latitude, longitude }: PositionLog): CarMapObject | undefined {
    // A position does not say here whose it is, so the car is taken from the client state as it
    // stands at the time of the call.
    const car = this.carsService.getCarById(this.clientStateService.theState.value?.lastUsedCarId);
    if (!car || !isDefinedAndNotNull(latitude) || !isDefinedAndNotNull(longitude)) return undefined;
    const type = MapObjectType.CAR;
    const text = car.displayLabel;
    // Leaflet stacks markers by their height on the screen; the offset puts the car above a branch
    // or job at the same spot.
    const options = { zIndexOffset: 1, title: text };
    const marker = this.createMarker(type, [latitude, longitude], 'carPosition', options);
    return { type, text, object: car, marker };
  }

  private fromPlacedObject(
    object: PlacedObject,
    type: PlacedMapObject['type'],
    baseClass: string,
  ): PlacedMapObject {
    const { validlatitude, validlongitude, displayLabel: text } = object;
    const mapObject: PlacedMapObject = {
      type,
      text,
      object,
      // The user may correct the position while it is shown.
      get precision() {
        return precisionOf(object).precision;
      },
    };
    // An object without coordinates is still returned, only without a marker, so that callers can
    // list it.
    if (!isDefinedAndNotNull(validlatitude) || !isDefinedAndNotNull(validlongitude)) return mapObject;
    // Read once, for the marker's class is fixed when it is made. The precision above is worked
    // out anew at each access.
    const { className } = precisionOf(object);
    const marker = this.createMarker(
      type,
      [validlatitude, validlongitude],
      `${baseClass} ${className}`.trim(),
      {
        draggable: this.isEditable(type),
        autoPan: true,
        title: text,
      },
    );
    // Adds the marker to the same object. Copying with a spread would run the getter once and
    // freeze the precision.
    return Object.assign(mapObject, { marker });
  }
}
