import assert from 'node:assert/strict';
import type { Page } from 'playwright-core';

const PATIENCE_MS = 60_000;
const PAUSE_MS = 80;

/** Fails when anything on the screen reaches beyond its edges, or when an alert cuts its text off. */
export async function assertFits(page: Page, screen: string): Promise<void> {
  const deadline = Date.now() + PATIENCE_MS;
  let faults: string[] = [];
  // Pages slide in from the edge, and what they load comes a little later.
  for (let fitted = 0; fitted < 2; await page.waitForTimeout(PAUSE_MS)) {
    faults = await page.evaluate(findFaults);
    fitted = faults.length ? 0 : fitted + 1;
    if (Date.now() > deadline) break;
  }
  assert.deepEqual(faults, [], `${screen} does not fit`);
}

/** Runs in the browser. */
function findFaults(): string[] {
  const elements = (root: ParentNode): Element[] =>
    [...root.querySelectorAll('*')].flatMap((element) => [
      element,
      ...(element.shadowRoot ? elements(element.shadowRoot) : []),
    ]);
  const name = (element: Element) =>
    `<${element.localName} class="${element.getAttribute('class') ?? ''}"> ${element.textContent.trim().slice(0, 40)}`;
  const parent = (element: Element) => {
    const root = element.getRootNode();
    return element.parentElement ?? (root instanceof ShadowRoot ? root.host : null);
  };
  const canScrollSideways = (element: Element | null): boolean =>
    !!element &&
    (/auto|scroll/.test(getComputedStyle(element).overflowX) && element.scrollWidth > element.clientWidth
      ? !element.matches('.inner-scroll, .alert-wrapper')
      : canScrollSideways(parent(element)));

  const visible = elements(document.body).filter((element) =>
    element.checkVisibility({ opacityProperty: true, visibilityProperty: true }),
  );
  const beyondEdge = visible.filter((element) => {
    const { left, right, width, height } = element.getBoundingClientRect();
    return width && height && (left < -1 || right > innerWidth + 1) && !canScrollSideways(parent(element));
  });
  // The alert scrolls as a whole. Scroll bars are hidden on phones: nobody would look for more text in a part of it. In a
  // list of options the last row in sight tells that there are more.
  const cutOff = visible.filter(
    (element) =>
      element.matches('.alert-wrapper *') &&
      // At least one option, and the beginning of the next.
      !(element.matches('.alert-radio-group, .alert-checkbox-group') && element.clientHeight > 60) &&
      (element.scrollHeight > element.clientHeight + 1 || element.scrollWidth > element.clientWidth + 1) &&
      getComputedStyle(element).overflow !== 'visible',
  );
  return [
    ...beyondEdge.map((element) => `beyond the edge: ${name(element)}`),
    ...cutOff.map((element) => `cut off: ${name(element)}`),
  ];
}
