import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { DeviceScreenOrientation } from './device-screen-orientation';

/** How the device is held. In each direction there are two ways, which are upside down to each other. */
export type OrientationName =
  'portrait-primary' | 'portrait-secondary' | 'landscape-primary' | 'landscape-secondary';

@Injectable({ providedIn: 'root', useFactory: () => new DeviceScreenOrientation() })
export abstract class ScreenOrientation {
  /** After each turn of the screen. */
  abstract readonly changes$: Observable<void>;
  abstract current(): Promise<OrientationName>;
  /** Fails where the app may not decide that, such as in a browser's tab. */
  abstract lock(orientation: OrientationName): Promise<void>;
  abstract unlock(): Promise<void>;
}
