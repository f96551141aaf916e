import type { Type } from '@angular/core';

// Pages that several addresses show.

/** For every path that leads nowhere, and for screens that the app does not have yet. */
export const notFoundPage = (): Promise<Type<unknown>> =>
  import('../_pages/not-found/not-found.page').then((module) => module.NotFoundPage);

export const serverSettingsPage = (): Promise<Type<unknown>> =>
  import('../_pages/server-settings/server-settings.page').then((module) => module.ServerSettingsPage);
