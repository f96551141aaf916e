/*
 * Hands each call to the Capacitor plugin and passes its answers and errors on unchanged. The id
 * from `watchPosition` is what `clearWatch` needs to end that watch.
 */
import { Geolocation as Plugin } from '@capacitor/geolocation';
import type {
  Geolocation,
  GeoPosition,
  LocationGrade,
  LocationPermissions,
  PositionCallback,
  PositionRequest,
} from './geolocation';

export class PhoneGeolocation implements Geolocation {
  checkPermissions(): Promise<LocationPermissions> {
    return Plugin.checkPermissions();
  }

  requestPermission(grade: LocationGrade): Promise<LocationPermissions> {
    return Plugin.requestPermissions({ permissions: [grade] });
  }

  getCurrentPosition(request: PositionRequest): Promise<GeoPosition> {
    return Plugin.getCurrentPosition(request);
  }

  watchPosition(callback: PositionCallback): Promise<string> {
    // With no options the plugin's defaults hold, whereas `getCurrentPosition` goes by the
    // caller's request.
    return Plugin.watchPosition({}, callback);
  }

  clearWatch(id: string): Promise<void> {
    return Plugin.clearWatch({ id });
  }
}
