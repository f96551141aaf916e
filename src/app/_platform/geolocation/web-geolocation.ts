import type {
  Geolocation,
  GeoPosition,
  LocationPermissions,
  PositionCallback,
  PositionRequest,
} from './geolocation';

export class WebGeolocation implements Geolocation {
  async checkPermissions(): Promise<LocationPermissions> {
    const { state } = await navigator.permissions.query({ name: 'geolocation' });
    return { location: state, coarseLocation: state };
  }

  /** A browser asks the user when a page first wants a position. */
  async requestPermission(): Promise<LocationPermissions> {
    // Without a fix the user may have answered all the same.
    await this.getCurrentPosition({ maximumAge: Infinity }).catch(() => undefined);
    return this.checkPermissions();
  }

  getCurrentPosition(request: Partial<PositionRequest>): Promise<GeoPosition> {
    return new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(resolve, reject, request);
    });
  }

  async watchPosition(callback: PositionCallback): Promise<string> {
    return String(navigator.geolocation.watchPosition(callback, (error) => callback(null, error)));
  }

  async clearWatch(id: string): Promise<void> {
    navigator.geolocation.clearWatch(Number(id));
  }
}
