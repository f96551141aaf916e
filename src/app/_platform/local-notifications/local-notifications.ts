import { Injectable } from '@angular/core';
import { DeviceLocalNotifications } from './device-local-notifications';

/** Notices in the device's notification area that the app shows by itself. */
@Injectable({ providedIn: 'root', useFactory: () => new DeviceLocalNotifications() })
export abstract class LocalNotifications {
  /** Whether the user lets the app show notices; does not ask them. */
  abstract isAllowed(): Promise<boolean>;
  /** Asks the user, unless they have refused before. Ends with their answer. */
  abstract askForPermission(): Promise<void>;
  /** Shown at once, in place of one with the same `id`, else beside earlier ones; a tap removes it. */
  abstract show(title: string, body: string, id?: number): Promise<void>;
}
