import { registerPlugin } from '@capacitor/core';
import type { NOXPhotoEditorPlugin } from './definitions';

export const NOXPhotoEditor = registerPlugin<NOXPhotoEditorPlugin>('NOXPhotoEditor', {
  web: () => import('./web').then(({ NOXPhotoEditorWeb }) => new NOXPhotoEditorWeb()),
});

export type * from './definitions';
