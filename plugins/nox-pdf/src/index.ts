import { registerPlugin } from '@capacitor/core';
import type { NOXPdfPlugin } from './definitions';

export const NOXPdf = registerPlugin<NOXPdfPlugin>('NOXPdf', {
  web: () => import('./web').then(({ NOXPdfWeb }) => new NOXPdfWeb()),
});

export type * from './definitions';
