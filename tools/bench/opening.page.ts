import {
  ApplicationRef,
  type Binding,
  type ComponentRef,
  createComponent,
  type EnvironmentInjector,
  type Type,
} from '@angular/core';
import { median } from './measures.page';

const RUNS = 3;
/** What an opening leaves for later shall not run into the next one. */
const PAUSE_MS = 500;

let shown: ComponentRef<unknown> | undefined;

/** Milliseconds until the first cells of a page with a table are on the screen, once the app has shown it. */
export async function opening(
  injector: EnvironmentInjector,
  page: Type<unknown>,
  bindings: Binding[],
): Promise<number> {
  const runs: number[] = [];
  for (let run = 0; run <= RUNS; run++) {
    shown?.destroy();
    const hostElement = document.createElement('div');
    document.body.replaceChildren(hostElement);
    const start = performance.now();
    shown = createComponent(page, { environmentInjector: injector, hostElement, bindings });
    injector.get(ApplicationRef).attachView(shown.hostView);
    while (!hostElement.querySelector('app-cell input')) await nextFrame();
    runs.push((await nextFrame()) - start);
    await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
  }
  return median(runs.slice(1));
}

export function nextFrame(): Promise<number> {
  return new Promise((resolve) => requestAnimationFrame(() => resolve(performance.now())));
}
