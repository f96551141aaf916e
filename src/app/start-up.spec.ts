import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { BehaviorSubject } from 'rxjs';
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

const ON_TOUR = new ClientState({ _tourId: { kezId: 5, objRef: 'kez/Tour' } });

describe('StartUp', () => {
  const hasSplash = () => document.getElementById('splash') !== null;
  let pages: string[];
  let isSignedIn: BehaviorSubject<boolean>;
  let state: BehaviorSubject<ClientState | undefined>;
  let appStatus: BehaviorSubject<InitializeStatus>;
  let modals: unknown[];

  function start(setup: () => Promise<boolean> | undefined, terminateNotice = async () => {}): void {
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
        { provide: NavController, useValue: { navigateRoot: async (url: string) => pages.push(url) } },
        {
          provide: BlockingModalService,
          useValue: { open: async (_: unknown, id: string) => modals.push(id) },
        },
        { provide: AppFrame, useValue: { hideSplash: async () => {}, setTerminateNotice: terminateNotice } },
      ],
    });
    void TestBed.inject(StartUp).run();
  }

  beforeEach(() => {
    vi.useFakeTimers();
    document.body.innerHTML = '<div id="splash"></div>';
    pages = [];
    modals = [];
    isSignedIn = new BehaviorSubject(false);
    state = new BehaviorSubject<ClientState | undefined>(new ClientState());
    appStatus = new BehaviorSubject<InitializeStatus>(InitializeStatus.INITIALIZED);
  });

  afterEach(() => vi.useRealTimers());

  it('follows the sign-in for the whole life of the app, without showing the login page in between', async () => {
    start(async () => true);
    await vi.advanceTimersByTimeAsync(0);
    expect(pages).toEqual(['/tabbar/mainMenu']);
    expect(hasSplash()).toBe(false);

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
    await vi.advanceTimersByTimeAsync(300);
    expect(pages).toEqual([]);
    state.next(ON_TOUR);
    await vi.advanceTimersByTimeAsync(0);
    expect(pages).toEqual(['/tabbar/stopMenu']);
  });

  it('opens the menu when the working state cannot be read', async () => {
    state.next(undefined);
    start(async () => true);
    await vi.advanceTimersByTimeAsync(1000);
    expect(pages).toEqual(['/tabbar/mainMenu']);
  });

  it.each([
    ['no server is known', () => undefined, 0],
    ['the set-up fails', () => Promise.reject(new Error('no issuer')), 0],
    ['the network hangs', () => new Promise<never>(() => {}), 5000],
  ])('shows the login page when %s', async (_, setup, after) => {
    start(setup);
    await vi.advanceTimersByTimeAsync(after);
    expect(pages).toEqual(['/']);
    expect(hasSplash()).toBe(false);
  });

  it('keeps a signed-in user in the menus when the terminate notice fails', async () => {
    start(
      async () => true,
      () => Promise.reject(new Error('no plugin')),
    );
    await vi.advanceTimersByTimeAsync(5000);
    expect(pages).toEqual(['/tabbar/mainMenu']);
  });

  it('covers the app only while loading takes long', async () => {
    appStatus.next(InitializeStatus.INITIALIZING);
    start(async () => true);
    await vi.advanceTimersByTimeAsync(400);
    expect(modals).toEqual([]);
    await vi.advanceTimersByTimeAsync(200);
    await vi.waitFor(() => expect(modals).toEqual(['initializeScreen']));
  });
});
