import type { Type } from '@angular/core';

/** For every path that leads nowhere, and for screens that the app does not have yet. */
export const notFoundPage = (): Promise<Type<unknown>> =>
  import('./not-found.page').then((module) => module.NotFoundPage);
