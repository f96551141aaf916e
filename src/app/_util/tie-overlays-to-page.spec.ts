/*
 * Drives the function through real DOM events and through a back button handler that the fake
 * platform captures. The overlays are bare elements with a mocked `dismiss`.
 */
import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular/platform';
import { tieOverlaysToPage } from './tie-overlays-to-page';

describe('tieOverlaysToPage', () => {
  const dismiss = vi.fn<() => void>();
  const goOn = vi.fn<() => void>();
  let press: () => void;

  // Once for all tests: the listeners on document and window stay, and a second set would call
  // `dismiss` twice for one step back.
  beforeAll(() => {
    const subscribeWithPriority = (_: number, handler: (next: () => void) => void) => {
      // Stands for a press of the phone's button; `goOn` tells whether the press was passed on to
      // the next handler.
      press = () => handler(goOn);
    };
    TestBed.configureTestingModule({
      providers: [{ provide: Platform, useValue: { backButton: { subscribeWithPriority } } }],
    });
    TestBed.runInInjectionContext(tieOverlaysToPage);
  });

  beforeEach(() => {
    dismiss.mockReset();
    goOn.mockReset();
    document.body.replaceChildren();
  });

  function open(name: string): HTMLElement {
    const overlay = Object.assign(document.createElement(name), { dismiss });
    document.body.append(overlay);
    return overlay;
  }

  it('closes what a page has opened when a browser goes back from it', () => {
    const alert = open('ion-alert');
    window.dispatchEvent(new Event('popstate'));
    // The element is there but has not announced itself as presented, so going back leaves it
    // open.
    expect(dismiss).not.toHaveBeenCalled();
    alert.dispatchEvent(new Event('ionAlertDidPresent', { bubbles: true }));
    window.dispatchEvent(new Event('popstate'));
    expect(dismiss).toHaveBeenCalledOnce();
    alert.dispatchEvent(new Event('ionAlertDidDismiss', { bubbles: true }));
    window.dispatchEvent(new Event('popstate'));
    expect(dismiss).toHaveBeenCalledOnce();
  });

  it.each(['ion-alert', 'ion-action-sheet', 'ion-loading'])(
    'keeps the back button from the page below %s',
    (name) => {
      const overlay = open(name);
      press();
      expect(goOn).not.toHaveBeenCalled();
      overlay.remove();
      press();
      expect(goOn).toHaveBeenCalledOnce();
    },
  );
});
