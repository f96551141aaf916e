/*
 * Runs `StartUp` against stubbed services and a fake clock, and watches which pages it opens, when
 * the splash element goes and which modals appear. Each test sets the subjects for sign-in,
 * working state and loading status, calls `start`, then moves the clock to either side of the time
 * limits. The subjects replay their latest value, so what is set before `start` is what the app
 * finds on launch.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
import type { Mock } from 'vitest';
import { SilentLogger } from '../testing/silent-logger';
import { provideTestTexts } from '../testing/texts';
import { ClientState } from './_model/client-state';
import { AppFrame } from './_platform/app-frame/app-frame';
import { AuthenticationService } from './_services/authentication/authentication.service';
import { BlockingModalService } from './_services/blocking-modal/blocking-modal.service';
import { ClientStateService } from './_services/client-state/client-state.service';
import { InitializeStatus } from './_services/initialize/initialize-aware';
import { InitializeService } from './_services/initialize/initialize.service';
import { LoggingService } from './_services/logging/logging.service';
import { ResourceManagerService } from './_services/resource-manager/resource-manager.service';
import { StartUp } from './start-up';

/**
 * Having a tour id is what makes the first menu the list of stops.
 */
const ON_TOUR = new ClientState({ _tourId: { kezId: 5, objRef: 'kez/Tour' } });

describe('StartUp', () => {
  const hasSplash = () => document.getElementById('splash') !== null;
  let pages: string[];
  let isSignedIn: BehaviorSubject<boolean>;
  let state: BehaviorSubject<ClientState | undefined>;
  let appStatus: BehaviorSubject<InitializeStatus>;
  // Looked up again at each navigation, so a test can swap it for one that fails.
  let openPage: (url: string) => Promise<unknown>;
  let modals: unknown[];
  let terminateNotice: Mock<() => Promise<void>>;

  // `setup` plays `finishedSetup`: true leads on to `authenticate`, undefined skips it, and a
  // rejection or an endless promise stands for trouble on the way.
  function start(setup: () => Promise<boolean> | undefined): void {
    // Signing in shows solely through the state, which is what `StartUp` listens to.
    const authenticate = async () => isSignedIn.next(true);
    TestBed.configureTestingModule({
      providers: [
        provideTestTexts(),
        { provide: LoggingService, useClass: SilentLogger },
        {
          provide: AuthenticationService,
          useValue: { authenticationState: isSignedIn, finishedSetup: setup, authenticate },
        },
        { provide: ResourceManagerService, useValue: { storedServerInUse: Promise.resolve() } },
        { provide: ClientStateService, useValue: { theState: state } },
        { provide: InitializeService, useValue: { appStatus$: appStatus } },
        { provide: NavController, useValue: { navigateRoot: (url: string) => openPage(url) } },
        {
          provide: BlockingModalService,
          useValue: {
            // Notes whether the splash element was still there at the moment of opening, which
            // proves the order of cover and uncovering.
            open: async (_: unknown, id: string) =>
              modals.push(id + (hasSplash() ? ', over the splash screen' : '')),
          },
        },
        { provide: AppFrame, useValue: { hideSplash: async () => {}, setTerminateNotice: terminateNotice } },
      ],
    });
    // Not awaited, because the run may hang until the test moves the clock.
    void TestBed.inject(StartUp).run();
  }

  // Loading it takes real time, which the tests' clock does not know.
  beforeAll(() => import('./_components/initialize-screen/initialize-screen.component'), 60_000);

  beforeEach(() => {
    vi.useFakeTimers();
    openPage = async (url) => pages.push(url);
    terminateNotice = vi.fn(async () => {});
    document.body.innerHTML = '<div id="splash"></div>';
    pages = [];
    modals = [];
    isSignedIn = new BehaviorSubject(false);
    // A loaded state without a tour; undefined would mean not loaded yet.
    state = new BehaviorSubject<ClientState | undefined>(new ClientState());
    appStatus = new BehaviorSubject<InitializeStatus>(InitializeStatus.INITIALIZED);
  });

  afterEach(() => vi.useRealTimers());

  it('follows the sign-in for the whole life of the app, without showing the login page in between', async () => {
    start(async () => true);
    // Zero milliseconds suffice to let the pending promises run.
    await vi.advanceTimersByTimeAsync(0);
    expect(pages).toEqual(['/tabbar/mainMenu']);
    expect(hasSplash()).toBe(false);

    // The stored sign-in was tried long ago, so signing out leads to the login page at once. The
    // new state comes before the sign-in, as the menu is chosen at that moment.
    isSignedIn.next(false);
    await vi.advanceTimersByTimeAsync(0);
    state.next(ON_TOUR);
    isSignedIn.next(true);
    await vi.advanceTimersByTimeAsync(0);
    expect(pages).toEqual(['/tabbar/mainMenu', '/', '/tabbar/stopMenu']);
  });

  it('waits for the working state, so that a tour under way opens its stops', async () => {
    state.next(undefined);
    start(async () => true);
    // Still within the 5000 ms that `firstMenu` waits for a state.
    await vi.advanceTimersByTimeAsync(4000);
    expect(pages).toEqual([]);
    state.next(ON_TOUR);
    await vi.advanceTimersByTimeAsync(0);
    expect(pages).toEqual(['/tabbar/stopMenu']);
  });

  it('opens the menu when the working state cannot be read', async () => {
    state.next(undefined);
    start(async () => true);
    // Exactly the limit: the wait gives undefined, which counts as no tour.
    await vi.advanceTimersByTimeAsync(5000);
    expect(pages).toEqual(['/tabbar/mainMenu']);
  });

  // The last two columns are the milliseconds to wait and the expected terminate notices. Without
  // a server the attempt still ends normally and sets the notice; a failure returns before it, and
  // a hanging set-up never gets there, so the 5000 ms limit opens the login page.
  it.each([
    ['no server is known', () => undefined, 0, 1],
    ['the set-up fails', () => Promise.reject(new Error('no issuer')), 0, 0],
    ['the network hangs', () => new Promise<never>(() => {}), 5000, 0],
  ])('shows the login page when %s', async (_, setup, after, notices) => {
    start(setup);
    await vi.advanceTimersByTimeAsync(after);
    expect(pages).toEqual(['/']);
    expect(hasSplash()).toBe(false);
    expect(terminateNotice).toHaveBeenCalledTimes(notices);
  });

  it('tells the user when the first page cannot be loaded', async () => {
    const failure = new Error('Failed to fetch dynamically imported module');
    openPage = () => Promise.reject(failure);
    // `StartUp` rethrows the failure and nobody catches it, so it surfaces as an unhandled
    // rejection. The listener must be in place before the start.
    const unhandled = new Promise((resolve) => process.once('unhandledRejection', resolve));
    start(async () => true);
    await vi.advanceTimersByTimeAsync(0);
    expect(hasSplash()).toBe(true);
    expect(document.body.className).toBe('start-failed');
    expect(await unhandled).toBe(failure);
  });

  it('keeps a signed-in user in the menus when the terminate notice fails', async () => {
    terminateNotice.mockRejectedValue(new Error('no plugin'));
    start(async () => true);
    // Long enough for the patience to run out too, so a late move to the login page would show up
    // in the list.
    await vi.advanceTimersByTimeAsync(5000);
    expect(pages).toEqual(['/tabbar/mainMenu']);
  });

  it('covers the app when loading takes long, before anybody can use the page below', async () => {
    appStatus.next(InitializeStatus.INITIALIZING);
    start(() => undefined);
    // Short of the 500 ms after which loading gets a screen of its own; the next step reaches 600
    // ms.
    await vi.advanceTimersByTimeAsync(400);
    expect(modals).toEqual([]);
    expect(hasSplash()).toBe(true);
    await vi.advanceTimersByTimeAsync(200);
    // The component's import settles outside the fake clock, so this has to be polled.
    await vi.waitFor(() => expect(hasSplash()).toBe(false));
    expect(modals).toEqual(['initializeScreen, over the splash screen']);
  });

  it('covers nothing when loading ends soon', async () => {
    appStatus.next(InitializeStatus.INITIALIZING);
    start(() => undefined);
    await vi.advanceTimersByTimeAsync(400);
    // Ready at 400 ms, which ends the wait before its limit; the further second shows that no
    // cover follows.
    appStatus.next(InitializeStatus.INITIALIZED);
    await vi.advanceTimersByTimeAsync(1000);
    expect(modals).toEqual([]);
    expect(hasSplash()).toBe(false);
  });
});
