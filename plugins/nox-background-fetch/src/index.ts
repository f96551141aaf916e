import { registerPlugin } from '@capacitor/core';
import type { NOXBackgroundFetchPlugin } from './definitions';

export const NOXBackgroundFetch = registerPlugin<NOXBackgroundFetchPlugin>('NOXBackgroundFetch', {
  web: () => import('./web').then(({ NOXBackgroundFetchWeb }) => new NOXBackgroundFetchWeb()),
});

export type * from './definitions';
