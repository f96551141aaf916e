import { registerPlugin } from '@capacitor/core';
import type { NOXDownloaderPlugin } from './definitions';

// Calls that come before it is loaded would each make one, and listeners would wait at the wrong one.
let webSide: Promise<NOXDownloaderPlugin> | undefined;

export const NOXDownloader = registerPlugin<NOXDownloaderPlugin>('NOXDownloader', {
  web: () => (webSide ??= import('./web').then(({ NOXDownloaderWeb }) => new NOXDownloaderWeb())),
});

export type * from './definitions';
