import { registerPlugin } from '@capacitor/core';
import type { NOXDownloaderPlugin } from './definitions';

export const NOXDownloader = registerPlugin<NOXDownloaderPlugin>('NOXDownloader', {
  web: () => import('./web').then(({ NOXDownloaderWeb }) => new NOXDownloaderWeb()),
});

export type * from './definitions';
