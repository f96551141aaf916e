/*
 * Runs the press handler that `RootBackButton` registers, against stubs that append what they are
 * asked to do to one shared list. Creating the service passes its handler to the stubbed
 * `subscribeWithPriority`, which keeps it as `press`. Each test then sets the modal, the outlet or
 * the parameters and compares the list, so the order of effects counts as well.
 */
import { TestBed } from '@angular/core/testing';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { ModalController } from '@ionic/angular/modal-controller';
import { Platform } from '@ionic/angular/platform';
import { BehaviorSubject } from 'rxjs';
import { provideTestTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import { AppFrame } from '../../_platform/app-frame/app-frame';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { ToastService } from '../../_services/toast/toast.service';
import { RootBackButton } from './root-back-button';

describe('RootBackButton', () => {
  const appParameters$ = new BehaviorSubject<AppParameter | undefined>(undefined);
  let happened: string[];
  let modal: HTMLElement | undefined;
  let canGoBack: boolean;
  let press: () => Promise<void>;

  beforeEach(() => {
    vi.useFakeTimers();
    happened = [];
    modal = undefined;
    canGoBack = false;
    // No parameter is set here, and the first test still gets as far as the toast: the defaults
    // have the exit on the second press switched on.
    appParameters$.next(new AppParameter());
    const note = (what: string) => async () => void happened.push(what);
    const subscribeWithPriority = (_: number, handler: (next: () => void) => Promise<void>) => {
      press = () => handler(() => happened.push('next'));
      return { unsubscribe: note('released') };
    };
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        RootBackButton,
        { provide: Platform, useValue: { backButton: { subscribeWithPriority } } },
        { provide: IonRouterOutlet, useValue: { canGoBack: () => canGoBack } },
        { provide: ModalController, useValue: { getTop: async () => modal } },
        { provide: AppParameterService, useValue: { appParameters$ } },
        { provide: ToastService, useValue: { show: note('toast') } },
        { provide: AppFrame, useValue: { minimize: note('minimized') } },
      ],
    });
    // Creating the service is what fills `press`, so this has to come after the stubs are provided
    // and before a test presses.
    TestBed.inject(RootBackButton);
  });

  afterEach(() => vi.useRealTimers());

  it('leaves the app at the second press within two seconds', async () => {
    await press();
    // The timer of the first press is due at exactly 2000 ms and clears the wish to exit. The
    // second press therefore shows the toast again, and the third, with no time in between,
    // minimizes.
    await vi.advanceTimersByTimeAsync(2000);
    await press();
    await press();
    expect(happened).toEqual(['toast', 'toast', 'minimized']);
  });

  it('goes back while there are pages to go back to', async () => {
    canGoBack = true;
    await press();
    expect(happened).toEqual(['next']);
  });

  it('closes a modal, but none that blocks the app', async () => {
    modal = Object.assign(document.createElement('div'), { dismiss: async () => happened.push('closed') });
    modal.className = 'fullscreen-modal';
    await press();
    // The same element now blocks: the press is swallowed, and neither 'closed' nor 'next' is
    // added.
    modal.className = 'fullscreen-modal blocking-modal';
    await press();
    expect(happened).toEqual(['closed']);
  });

  it('leaves the button alone as soon as the server asks for it, except above a modal', async () => {
    appParameters$.next(new AppParameter({ 'kezmc.app.close-on-backbutton': false }));
    await press();
    expect(happened).toEqual(['next']);
    // The modal is looked up before the parameter is read, so it closes although the parameter is
    // off.
    modal = Object.assign(document.createElement('div'), { dismiss: async () => happened.push('closed') });
    await press();
    expect(happened).toEqual(['next', 'closed']);
  });
});
