import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { NOXBackgroundFetch, NOXBackgroundFetchPlugin } from '../../../../plugins/nox-background-fetch/src';

/** The windows in which the platform lets the app transmit. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new BackgroundFetch(NOXBackgroundFetch, Capacitor.isNativePlatform()),
})
export class BackgroundFetch {
  constructor(
    readonly plugin: NOXBackgroundFetchPlugin,
    /** Phones try again by themselves after a failure; a browser waits for the next occasion. */
    readonly isRepeatedAfterFailure: boolean,
  ) {}
}
