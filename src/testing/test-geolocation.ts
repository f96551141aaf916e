/*
 * Plays the device's location for tests, in the foreground and in the background. Positions,
 * permissions and the user's answers are fields that a test sets, while requests and asked grades
 * are recorded for it to read. Both classes only store the callbacks of their watches: an update
 * arrives when the test calls one itself or, in the background, uses `tell`.
 */
import type {
  BackgroundGeolocation,
  BackgroundLocationCallback,
  BackgroundWatch,
} from '../app/_platform/background-geolocation/background-geolocation';
import type {
  Geolocation,
  GeoPosition,
  LocationGrade,
  LocationPermissions,
  PositionCallback,
  PositionRequest,
} from '../app/_platform/geolocation/geolocation';

export function geoPosition(latitude: number, longitude: number, timestamp = Date.now()): GeoPosition {
  return { timestamp, coords: { latitude, longitude, accuracy: 5, altitude: null } };
}

/** A device whose user and satellites the test plays. */
export class TestGeolocation implements Geolocation {
  /** Absent while the device's location services are off. */
  permissions?: LocationPermissions = { location: 'granted', coarseLocation: 'granted' };
  /** What the user answers to the next questions. */
  readonly answers: LocationPermissions['location'][] = [];
  readonly asked: LocationGrade[] = [];
  readonly requests: PositionRequest[] = [];
  readonly watches = new Map<string, PositionCallback>();
  getPosition: () => Promise<GeoPosition> = async () => geoPosition(47.5, 7.6);
  private latestWatch = 0;

  async checkPermissions(): Promise<LocationPermissions> {
    if (!this.permissions) throw new Error('Location services are not enabled');
    return this.permissions;
  }

  async requestPermission(grade: LocationGrade): Promise<LocationPermissions> {
    // Recorded before the check below, so a question shows here even when it rejects because
    // location services are off.
    this.asked.push(grade);
    const permissions = await this.checkPermissions();
    // Answers are used up in order, and without one left the grade stays as it was. With 'denied'
    // queued, asking for 'location' changes that member alone, and later checks see it.
    return (this.permissions = { ...permissions, [grade]: this.answers.shift() ?? permissions[grade] });
  }

  getCurrentPosition(request: PositionRequest): Promise<GeoPosition> {
    this.requests.push(request);
    return this.getPosition();
  }

  async watchPosition(callback: PositionCallback): Promise<string> {
    const id = String(++this.latestWatch);
    this.watches.set(id, callback);
    return id;
  }

  async clearWatch(id: string): Promise<void> {
    this.watches.delete(id);
  }
}

export class TestBackgroundGeolocation implements BackgroundGeolocation {
  readonly watches: BackgroundWatch[] = [];
  readonly callbacks = new Map<string, BackgroundLocationCallback>();

  async addWatcher(watch: BackgroundWatch, callback: BackgroundLocationCallback): Promise<string> {
    // `push` returns the new length, so the ids run "watcher 1", "watcher 2". Removing a watcher
    // leaves `watches` as it is, hence no id comes twice.
    const id = `watcher ${this.watches.push(watch)}`;
    this.callbacks.set(id, callback);
    return id;
  }

  async removeWatcher(id: string): Promise<void> {
    this.callbacks.delete(id);
  }

  /** Every watcher hears it, so that a second one shows. */
  tell(...update: Parameters<BackgroundLocationCallback>): void {
    for (const callback of this.callbacks.values()) callback(...update);
  }
}
