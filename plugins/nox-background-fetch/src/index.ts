import { registerPlugin } from '@capacitor/core';
import type { NOXBackgroundFetchPlugin } from './definitions';

// Calls that come before it is loaded would each make one, and listeners would wait at the wrong one.
let webSide: Promise<NOXBackgroundFetchPlugin> | undefined;

export const NOXBackgroundFetch = registerPlugin<NOXBackgroundFetchPlugin>('NOXBackgroundFetch', {
  web: () => (webSide ??= import('./web').then(({ NOXBackgroundFetchWeb }) => new NOXBackgroundFetchWeb())),
});

export type * from './definitions';
