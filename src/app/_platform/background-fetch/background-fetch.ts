import { Injectable } from '@angular/core';
import { NOXBackgroundFetch, NOXBackgroundFetchPlugin } from '../../../../plugins/nox-background-fetch/src';

/** The windows in which the platform lets the app transmit. */
@Injectable({
  providedIn: 'root',
  useFactory: () => new BackgroundFetch(NOXBackgroundFetch),
})
export class BackgroundFetch {
  constructor(readonly plugin: NOXBackgroundFetchPlugin) {}
}
