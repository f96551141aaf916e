import { registerPlugin } from '@capacitor/core';
import type { NOXBackgroundFetchPlugin } from './definitions';
import { NOXBackgroundFetchWeb } from './web';

/** Its browser side is small and not loaded later: a failed download would keep the app from transmitting. */
export const NOXBackgroundFetch = registerPlugin<NOXBackgroundFetchPlugin>('NOXBackgroundFetch', {
  web: new NOXBackgroundFetchWeb(),
});

export type * from './definitions';
