import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { NavigationCancel, NavigationEnd, NavigationError, NavigationSkipped, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { filter, firstValueFrom } from 'rxjs';
import { isDict } from './functions/values';

/** Goes to this address, else to the page behind. There is none behind a page that was opened by its address. */
export async function leavePage(navigation: NavController, url?: string): Promise<void> {
  if (url) await navigation.navigateBack(url);
  else if (!(await navigation.pop())) await navigation.navigateRoot('/tabbar');
}

/**
 * For a page with a task, while it is created: what closes it once that is done. The page also leaves the browser's
 * history, whose Back would else open it again, and empty.
 */
export function injectPageCompletion(): () => Promise<void> {
  const navigation = inject(NavController);
  const location = inject(Location);
  const router = inject(Router);
  const opening = router.currentNavigation();
  const hasOpener =
    opening?.trigger === 'imperative' && !opening.extras.replaceUrl && opening.previousNavigation;
  return async () => {
    const entry = location.getState();
    // Who came back from a page above this one stands at another entry of the history.
    if (!hasOpener || !isDict(entry) || entry['navigationId'] !== opening.id) return leavePage(navigation);
    const end = firstValueFrom(router.events.pipe(filter(isEnd)));
    location.back();
    await end;
  };
}

const isEnd = (event: unknown): boolean =>
  [NavigationEnd, NavigationCancel, NavigationError, NavigationSkipped].some((type) => event instanceof type);
