import { inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

type Overlay = HTMLIonAlertElement | HTMLIonActionSheetElement | HTMLIonPopoverElement;

/** Below the toolkit's handler, which closes what needs no answer, and above those of all pages and modals. */
const BACK_PRIORITY = 99;
const COVERS = ['alert', 'action-sheet', 'popover', 'loading'].map(
  (name) => `ion-${name}:not(.overlay-hidden)`,
);

/**
 * Alerts, lists of options and the like belong to the page below them: they close when a browser goes back from it, and
 * a phone's back button does not reach it while they are there. Modals see to that themselves.
 */
export function tieOverlaysToPage(): void {
  const shown = new Set<Overlay>();
  for (const name of ['Alert', 'ActionSheet', 'Popover']) {
    // Not before it has come up: when the app itself goes back, it may already tell what went wrong meanwhile.
    document.addEventListener(`ion${name}DidPresent`, ({ target }) => void shown.add(target as Overlay));
    document.addEventListener(`ion${name}DidDismiss`, ({ target }) => void shown.delete(target as Overlay));
  }
  // Without a role, which would count as an answer.
  window.addEventListener('popstate', () => shown.forEach((overlay) => void overlay.dismiss()));
  inject(Platform).backButton.subscribeWithPriority(BACK_PRIORITY, (next) => {
    if (!document.querySelector(COVERS.join())) next();
  });
}
