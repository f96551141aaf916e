/*
 * Registers the plugin, loading its browser side on first use; the definitions are exported with
 * their enums as values.
 */
import { registerPlugin } from '@capacitor/core';
import type { NOXPeripheralsPlugin } from './definitions';

export const NOXPeripherals = registerPlugin<NOXPeripheralsPlugin>('NOXPeripherals', {
  web: () => import('./web').then(({ NOXPeripheralsWeb }) => new NOXPeripheralsWeb()),
});

export * from './definitions';
