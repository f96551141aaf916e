import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { PhoneGeolocation } from './phone-geolocation';
import { WebGeolocation } from './web-geolocation';

/** "location" is the precise grade. A browser has only one, which stands for both. */
export type LocationGrade = 'location' | 'coarseLocation';
export type LocationPermissions = Record<
  LocationGrade,
  'granted' | 'denied' | 'prompt' | 'prompt-with-rationale'
>;

export interface GeoPosition {
  /** Epoch milliseconds. */
  timestamp: number;
  /** Degrees and metres. */
  coords: {
    latitude: number;
    longitude: number;
    accuracy: number;
    altitude: number | null;
    altitudeAccuracy?: number | null | undefined;
  };
}

export interface PositionRequest {
  enableHighAccuracy: boolean;
  /** Milliseconds. */
  timeout: number;
  /** Milliseconds. */
  maximumAge: number;
}

/** Either a position or an error. */
export type PositionCallback = (position: GeoPosition | null, error?: unknown) => void;

@Injectable({
  providedIn: 'root',
  useFactory: () => (Capacitor.isNativePlatform() ? new PhoneGeolocation() : new WebGeolocation()),
})
export abstract class Geolocation {
  /** Rejects when the device's location services are off. */
  abstract checkPermissions(): Promise<LocationPermissions>;
  /** Asks the user. */
  abstract requestPermission(grade: LocationGrade): Promise<LocationPermissions>;
  abstract getCurrentPosition(request: PositionRequest): Promise<GeoPosition>;
  /** While the app is in front. Gives the id of the watch. */
  abstract watchPosition(callback: PositionCallback): Promise<string>;
  abstract clearWatch(id: string): Promise<void>;
}
