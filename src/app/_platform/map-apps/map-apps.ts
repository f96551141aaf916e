import { Injectable } from '@angular/core';
import { AppLauncher } from '@capacitor/app-launcher';
import { Capacitor } from '@capacitor/core';
import { openTab } from '../browser-tab/open-tab';

/** Stored as the user's preference. */
export enum MapApp {
  APPLE = 'APPLE',
  GOOGLE = 'GOOGLE',
}

const GOOGLE_PAGE = 'https://maps.google.com/maps';

interface Launch {
  readonly address: string;
  /** A link, or on Android the id of the app, that tells whether the app is there. */
  readonly probe: string;
}

const APPS_OF_IOS = new Map<MapApp, Launch>([
  [MapApp.APPLE, { address: 'maps://', probe: 'maps://?ll=47.3769,8.5417' }],
  [MapApp.GOOGLE, { address: 'comgooglemaps://', probe: 'comgooglemaps://?daddr=47.3769,8.5417' }],
]);
const APPS_OF_ANDROID = new Map<MapApp, Launch>([
  [MapApp.GOOGLE, { address: GOOGLE_PAGE, probe: 'com.google.android.apps.maps' }],
]);

/** The other apps on the device that lead the user somewhere. In a browser their web page does. */
@Injectable({
  providedIn: 'root',
  useFactory: () => {
    if (!Capacitor.isNativePlatform()) return new WebMapApps();
    return new PhoneMapApps(Capacitor.getPlatform() === 'ios' ? APPS_OF_IOS : APPS_OF_ANDROID);
  },
})
export abstract class MapApps {
  /** Those that this kind of device can have, in the order in which they are offered. */
  abstract readonly supported: readonly MapApp[];
  abstract isInstalled(app: MapApp): Promise<boolean>;
  /** Gives whether the app has taken over. */
  abstract open(app: MapApp, query: string): Promise<boolean>;
}

class PhoneMapApps implements MapApps {
  readonly supported: readonly MapApp[];

  constructor(private readonly apps: ReadonlyMap<MapApp, Launch>) {
    this.supported = [...apps.keys()];
  }

  async isInstalled(app: MapApp): Promise<boolean> {
    const url = this.apps.get(app)?.probe;
    return url !== undefined && (await AppLauncher.canOpenUrl({ url })).value;
  }

  async open(app: MapApp, query: string): Promise<boolean> {
    const address = this.apps.get(app)?.address;
    return address !== undefined && (await AppLauncher.openUrl({ url: `${address}?${query}` })).completed;
  }
}

class WebMapApps implements MapApps {
  readonly supported = [MapApp.GOOGLE];

  async isInstalled(): Promise<boolean> {
    return true;
  }

  async open(_: MapApp, query: string): Promise<boolean> {
    return openTab(`${GOOGLE_PAGE}?${query}`);
  }
}
