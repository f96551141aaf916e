/*
 * Builds a Leaflet map as soon as its element has a height, shows the objects that have a marker
 * and keeps the others aside until the user taps a place for them. Cars may arrive later through a
 * callback, and the user's position comes from the location service, first once and then as a
 * watch. Late cars, user positions and the placing of an object compare the map they began with to
 * the current one, because it may have been discarded meanwhile. Placing an object discards the
 * whole map and builds it again from the map service.
 */
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  inject,
  type OnDestroy,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import {
  Control,
  type FeatureGroup,
  type LatLng,
  LatLngBounds,
  type LatLngExpression,
  Map as LeafletMap,
  Marker,
  Popup,
  TileLayer,
} from 'leaflet';
import { MAP_SETTINGS } from '../../../environments/map-settings';
import { LocationService } from '../../_services/location/location.service';
import { iconTemplate } from '../../_services/map/icon-template';
import {
  type CarMapObject,
  type MapObject,
  MapObjectType,
  MapPrecision,
  type PlacedMapObject,
} from '../../_services/map/map-object';
import { MapObjectConverter } from '../../_services/map/map-object-converter';
import { MapService } from '../../_services/map/map.service';
import { PositionCorrectionService } from '../../_services/map/position-correction.service';
import { instantText } from '../../_services/texts/texts';
import { messageOf } from '../../_util/functions/error-details';
import { KEZComponent } from '../../_util/kez-component';
import { clustersOf } from './marker-clusters';
import { popupContent, type PopupLink } from './popup-content';

const NAME = 'MapComponent';
const MAX_ZOOM = 19;
const START_ZOOM = 15;
/** Pixels that keep markers off the edge. */
const MARGIN = 40;
/** Its point stands on the place. */
const PIN = iconTemplate('map-pin', 30, { iconAnchor: [15, 30], popupAnchor: [0, -30] });

/** The objects of the user's working day on a street map, and the user among them. */
@Component({
  selector: 'app-map-component',
  template: '<div #area class="map-area"></div>',
  styleUrl: './map.component.css',
  // The library makes the elements of the map.
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapComponent extends KEZComponent implements OnDestroy {
  /**
   * Objects with a marker, cars included. The bounds and the offer to take over a car's position
   * are worked out from this list.
   */
  markers: MapObject[] = [];
  /** Without coordinates. */
  unsetMarkers: PlacedMapObject[] = [];
  /**
   * Made with the first known position and only moved after that. It is not among `markers`, so
   * `fitBounds` adds it separately.
   */
  userPos: Marker | undefined;
  createMarker: Marker | undefined;
  userWatchingHandle: string | undefined;

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly mapService = inject(MapService);
  private readonly converter = inject(MapObjectConverter);
  private readonly corrections = inject(PositionCorrectionService);
  private readonly locationService = inject(LocationService);
  /** What is still under way for an earlier one has come too late. */
  private map: LeafletMap | undefined;
  /**
   * Filled from `markers` once the available objects are sorted; cars that come later are added
   * one by one.
   */
  private clusters: FeatureGroup | undefined;
  private readonly sizeObserver = new ResizeObserver(() => this.onResize());

  constructor() {
    super();
    // The element exists only after rendering. Observing it also reports its initial size, so
    // `onResize` runs without a real change of size.
    afterNextRender(() => this.sizeObserver.observe(this.area().nativeElement));
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // Must come before the map is discarded: a size reported afterwards would find no map and
    // start a new one.
    this.sizeObserver.disconnect();
    this.discardMap();
  }

  /**
   * Needs an element without a map, as Leaflet refuses a container that is already in use. Whoever
   * rebuilds calls `discardMap` first.
   */
  initMap(): void {
    const map = new LeafletMap(this.area().nativeElement, {
      center: MAP_SETTINGS.startCentre,
      zoom: START_ZOOM,
      minZoom: 1,
      maxZoom: MAX_ZOOM,
      zoomControl: false,
    });
    // Set before the user's position and the cars are asked for, since both compare their map with
    // this field.
    this.map = map;
    map.attributionControl.setPrefix(false);
    new Control.Zoom({ zoomInTitle: '+', zoomOutTitle: '-' }).addTo(map);
    void this.initUserPosition();

    const objects = this.mapService.getCurrentlyAvailableMapObjects((car) => {
      if (this.map === map) this.addCar(car);
    });
    // A car without a marker lands in neither list, as it cannot be placed by hand.
    for (const object of objects) {
      if (object.marker) this.addMarker(object);
      else if (object.type !== MapObjectType.CAR) this.unsetMarkers.push(object);
    }
    this.clusters = clustersOf(markersOf(this.markers));
    // Taps on the map matter only while an object that may be edited still lacks a place.
    if (this.unsetMarkers.some(({ type }) => this.converter.isEditable(type)))
      map.on('click', ({ latlng }) => this.offerPlace(latlng));

    // Before anything is drawn: neither tiles nor clusters are made for a view that nobody sees.
    this.fitBounds();
    this.clusters.addTo(map);
    new TileLayer(MAP_SETTINGS.tiles, { maxZoom: MAX_ZOOM, attribution: MAP_SETTINGS.attribution }).addTo(
      map,
    );
  }

  /** Its content is made when it opens, from what is on the map then. */
  bindPopupToMarker(mapObject: MapObject): void {
    mapObject.marker?.bindPopup(() => this.describe(mapObject));
  }

  /**
   * Measures the element anew first, because Leaflet remembers its size and would fit to an
   * outdated one. Without any position the view stays as it is.
   */
  fitBounds(): void {
    const positions = markersOf(this.markers)
      .concat(this.userPos ?? [])
      .map((marker) => marker.getLatLng());
    // Not animated: the library ignores a second change of the zoom while the first one is under way.
    if (positions.length)
      this.map
        ?.invalidateSize()
        .fitBounds(new LatLngBounds(positions), { animate: false, padding: [MARGIN, MARGIN] });
    else this.logger.log(NAME, '- could not fit to bounds, possible to few markers', positions.length);
  }

  /**
   * The single position and the watch have a try block each, so a failure of the first does not
   * prevent the second.
   */
  async initUserPosition(): Promise<void> {
    const map = this.map;
    try {
      const position = await this.locationService.getCurrentLocation();
      if (this.map !== map) return;
      if (position) this.showUser([position.latitude, position.longitude]);
    } catch (error) {
      this.logger.warn(NAME, '- user position could not be initialised', messageOf(error));
    }
    try {
      const handle = await this.locationService.startWatchingPosition((position) => {
        if (position && this.map === map)
          this.showUser([position.coords.latitude, position.coords.longitude]);
      });
      // If the map went away while the watch was starting, `discardMap` could not know this handle
      // yet, so the watch is ended here.
      if (this.map === map) this.userWatchingHandle = handle;
      else await this.locationService.stopWatchingPosition(handle);
    } catch (error) {
      this.logger.warn(NAME, '- could not watch user position', messageOf(error));
    }
  }

  /** The first size is also the moment from which a map can be drawn. */
  private onResize(): void {
    // A height of 0 starts nothing; a later report with a real height does.
    if (this.map) this.map.invalidateSize();
    else if (this.area().nativeElement.clientHeight) this.initMap();
  }

  private discardMap(): void {
    // The library would finish a zoom on the map that is gone, and fail.
    if (this.map) Object.assign(this.map, { _animatingZoom: false }).remove();
    this.map = this.userPos = this.createMarker = undefined;
    // `initMap` appends to both lists, so objects would appear twice after a rebuild if they were
    // not emptied.
    this.markers = [];
    this.unsetMarkers = [];
    void this.locationService.stopWatchingPosition(this.userWatchingHandle);
    this.userWatchingHandle = undefined;
  }

  private addMarker(mapObject: MapObject): void {
    this.markers.push(mapObject);
    this.bindPopupToMarker(mapObject);
    if (mapObject.type !== MapObjectType.CAR && this.converter.isEditable(mapObject.type))
      mapObject.marker?.on('dragend', () => void this.askAboutDrag(mapObject));
  }

  /**
   * Hands over two ways to go on: put the marker back to the object's stored coordinates, or send
   * the place to which it was dragged.
   */
  private async askAboutDrag(mapObject: PlacedMapObject): Promise<void> {
    const { object, marker } = mapObject;
    await this.corrections.showDragAlert(
      object,
      () => void marker?.setLatLng([object.validlatitude ?? 0, object.validlongitude ?? 0]),
      () => void this.correct(mapObject),
    );
  }

  /** Tells the server where the marker is now. */
  private async correct({ object, marker }: PlacedMapObject): Promise<void> {
    if (!marker) return;
    await this.corrections.updateObjectPosition(object, marker.getLatLng());
    // The position is now as sure as one can be.
    const corrected = this.converter.convertKEZObjectToMapObject(object)?.marker;
    // Only the icon is taken from the newly converted object. The marker on the map stays, and
    // with it its popup and drag handler.
    if (corrected) marker.setIcon(corrected.getIcon());
    this.refreshPopups();
  }

  /**
   * The car has to be in `markers` before the bounds are fitted, or the view would not take it in.
   */
  private addCar(car: CarMapObject): void {
    this.addMarker(car);
    this.clusters?.addLayer(car.marker);
    this.refreshPopups();
    this.fitBounds();
  }

  private showUser(position: LatLngExpression): void {
    // Later positions only move the marker. The view is fitted just for the first one, so it does
    // not jump while the user is on the way.
    if (this.userPos) {
      this.userPos.setLatLng(position);
      return;
    }
    if (!this.map) return;
    this.userPos = this.converter
      .createMarker(MapObjectType.USER, position, 'userPosition', { zIndexOffset: -1 })
      .bindPopup(popupContent(this.text('MARKER.USER.TITLE')))
      .addTo(this.map);
    this.refreshPopups();
    this.fitBounds();
  }

  /**
   * Updating an open popup calls its content function again, so links to a user or car that has
   * just appeared show up without reopening it.
   */
  private refreshPopups(): void {
    this.map?.eachLayer((layer) => {
      if (layer instanceof Popup) layer.update();
    });
  }

  private describe(mapObject: MapObject): HTMLElement {
    if (mapObject.type === MapObjectType.CAR) return popupContent(mapObject.text);
    const precision = this.text(`PRECISION.${MapPrecision[mapObject.precision]}`);
    const links = this.converter.isEditable(mapObject.type) ? this.takeOverLinks(mapObject) : [];
    return popupContent(mapObject.text, precision, links);
  }

  private takeOverLinks(mapObject: PlacedMapObject): PopupLink[] {
    // The source's position is read at the tap, not when the popup opens, so a user who has moved
    // meanwhile counts with the newer place.
    const takeOver = (source: Marker) => () => {
      // The move comes first, because `correct` sends the position that the marker has then.
      mapObject.marker?.closePopup().setLatLng(source.getLatLng());
      void this.correct(mapObject);
    };
    const car = this.markers.find(({ type }) => type === MapObjectType.CAR);
    return [
      ...(this.userPos ? [{ text: this.text('TAKEOVER.USER'), tap: takeOver(this.userPos) }] : []),
      ...(car?.marker
        ? [{ text: this.text('TAKEOVER.CAR', { car: car.text }), tap: takeOver(car.marker) }]
        : []),
    ];
  }

  /** For the objects that have no place yet. */
  private offerPlace(position: LatLng): void {
    if (!this.map) return;
    const links = this.unsetMarkers
      .filter(({ type }) => this.converter.isEditable(type))
      .map((mapObject) => ({
        text: this.text('NEW-MARKER.TAKE-OVER', { label: mapObject.text }),
        tap: () => void this.place(mapObject, position),
      }));
    // The first tap makes the pin and later ones move it. The popup is bound anew each time, since
    // its links hold the tapped position.
    this.createMarker ??= new Marker(position, { icon: PIN }).addTo(this.map);
    this.createMarker
      .setLatLng(position)
      .unbindPopup()
      .bindPopup(popupContent(this.text('NEW-MARKER.TITLE'), undefined, links))
      .openPopup();
  }

  private async place({ object }: PlacedMapObject, position: LatLng): Promise<void> {
    const map = this.map;
    await this.corrections.updateObjectPosition(object, position);
    // Without this, a component destroyed during the update would build a new map and start
    // another watch.
    if (this.map !== map) return;
    this.discardMap();
    this.initMap();
  }

  private text(key: string, params?: Record<string, string>): string {
    return instantText(this.translate, `COMPONENT.MAP.${key}`, params);
  }
}

/**
 * Objects without a marker drop out, as an empty list adds nothing in `flatMap`.
 */
function markersOf(mapObjects: readonly MapObject[]): Marker[] {
  return mapObjects.flatMap(({ marker }) => marker ?? []);
}
