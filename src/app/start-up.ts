import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom, of, switchMap, timeout } from 'rxjs';
import { AppFrame } from './_platform/app-frame/app-frame';
import { AuthenticationService } from './_services/authentication/authentication.service';
import { BlockingModalService } from './_services/blocking-modal/blocking-modal.service';
import { ClientStateService } from './_services/client-state/client-state.service';
import { InitializeStatus } from './_services/initialize/initialize-aware';
import { InitializeService } from './_services/initialize/initialize.service';
import { LoggingService } from './_services/logging/logging.service';
import { ResourceManagerService } from './_services/resource-manager/resource-manager.service';
import { loadedText } from './_services/texts/texts';
import { errorSummary } from './_util/functions/error-details';
import { sharedAttempt } from './_util/functions/shared-attempt';
import { NOXUtils } from './_util/nox-utils';

const NAME = 'StartUp';

/**
 * How long the first page waits for a stored sign-in that has to be renewed over a slow network, and for the working state on a
 * busy device.
 */
const PATIENCE_MS = 5000;
/** Loading that ends sooner needs no screen of its own: the splash screen stays that long. */
const UNNOTICED_LOADING_MS = 500;

/** Leads from the splash screen to the first page, and between login and menus for the rest of the app's life. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  /** Whoever sees a page may already be typing, so that its cover must stand before. */
  private readonly uncoverFirstPage = sharedAttempt(async () => {
    await this.orLog(this.coverWhileLoading());
    document.getElementById('splash')?.remove();
    await this.orLog(this.appFrame.hideSplash());
  });

  constructor(
    private readonly logger: LoggingService,
    private readonly authenticationService: AuthenticationService,
    private readonly resourceManagerService: ResourceManagerService,
    private readonly clientStateService: ClientStateService,
    private readonly initializeService: InitializeService,
    private readonly navigation: NavController,
    private readonly blockingModal: BlockingModalService,
    private readonly appFrame: AppFrame,
    private readonly translate: TranslateService,
  ) {}

  async run(): Promise<void> {
    this.clientStateService.theState.subscribe((state) => this.logger.log(NAME, '- Working state', state));
    await this.followSignIn(Promise.race([this.tryStoredSignIn(), NOXUtils.wait(PATIENCE_MS)]));
    this.logger.log(NAME, '- App initialized');
  }

  /** For a user who was signed in all along, which nobody is told again. */
  async openFirstMenu(): Promise<void> {
    await this.navigation.navigateRoot(await this.firstMenu(), { replaceUrl: true });
  }

  private async tryStoredSignIn(): Promise<void> {
    try {
      await this.resourceManagerService.storedServerInUse;
      // Nothing is stored before the first sign-in.
      if (await this.authenticationService.finishedSetup()) await this.authenticationService.authenticate();
    } catch (error) {
      this.logger.error(NAME, '- Error while trying to authenticate the user', errorSummary(error));
      return;
    }
    void this.orLog(this.setTerminateNotice());
  }

  /** Ends when the first page is shown or has failed to open. */
  private followSignIn(storedSignInTried: Promise<void>): Promise<void> {
    return new Promise((resolve) => {
      this.authenticationService.authenticationState
        .pipe(switchMap((isSignedIn) => (isSignedIn ? this.firstMenu() : storedSignInTried.then(() => '/'))))
        .subscribe((url) => void this.openPage(url).finally(resolve));
    });
  }

  private async openPage(url: string): Promise<void> {
    try {
      await this.navigation.navigateRoot(url, { replaceUrl: true });
    } catch (error) {
      // Its code could not be loaded. There is no page to go back to at the start, so the splash screen says so.
      document.body.classList.add('start-failed');
      await this.orLog(this.appFrame.hideSplash());
      throw error;
    }
    await this.uncoverFirstPage();
  }

  private async firstMenu(): Promise<string> {
    const state = await firstValueFrom(
      this.clientStateService.theState.pipe(
        filter((loaded) => loaded !== undefined),
        timeout({ first: PATIENCE_MS, with: () => of(undefined) }),
      ),
    );
    return state?.tourId ? '/tabbar/stopMenu' : '/tabbar/mainMenu';
  }

  private async coverWhileLoading(): Promise<void> {
    const isReady = await firstValueFrom(
      this.initializeService.appStatus$.pipe(
        filter((status) => status === InitializeStatus.INITIALIZED),
        timeout({ first: UNNOTICED_LOADING_MS, with: () => of(undefined) }),
      ),
    );
    if (isReady) return;
    const { InitializeScreenComponent } =
      await import('./_components/initialize-screen/initialize-screen.component');
    await this.blockingModal.open(InitializeScreenComponent, 'initializeScreen');
  }

  private async setTerminateNotice(): Promise<void> {
    await this.appFrame.setTerminateNotice(
      await loadedText(this.translate, 'APP.TERMINATE-NOTIFICATION.TITLE'),
      await loadedText(this.translate, 'APP.TERMINATE-NOTIFICATION.MESSAGE'),
    );
  }

  /** None of these may keep the user from the app. */
  private async orLog(step: Promise<void>): Promise<void> {
    await step.catch((error: unknown) => this.logger.error(NAME, '- a step of the start failed:', error));
  }
}
