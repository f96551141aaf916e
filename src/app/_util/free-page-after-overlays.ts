const OVERLAYS = ['alert', 'action-sheet', 'loading', 'modal', 'popover'];

/**
 * An alert or the like hides the page from screen readers. When two of them close at the same moment, the toolkit takes
 * each for not being the last one, and the page stays hidden for good.
 */
export function freePageAfterOverlays(): void {
  const selector = OVERLAYS.map((name) => `ion-${name}:not(.overlay-hidden)`).join();
  const free = () => {
    if (!document.querySelector(selector))
      document.querySelector('ion-app > ion-router-outlet')?.removeAttribute('aria-hidden');
  };
  for (const name of OVERLAYS) {
    const event = name.replace(/(^|-)(.)/g, (_, _dash, letter: string) => letter.toUpperCase());
    // The element goes a moment later.
    document.addEventListener(`ion${event}DidDismiss`, () => setTimeout(free, 50));
  }
}
