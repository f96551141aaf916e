import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { eye, eyeOff } from 'ionicons/icons';
import { filter, map, switchMap } from 'rxjs';
import { PRECONF_SERVERS } from '../../../environments/preconf-servers';
import { LogoComponent } from '../../_components/logo/logo.component';
import { OnScreenKeyboard } from '../../_platform/keyboard/on-screen-keyboard';
import { AlertService } from '../../_services/alert/alert.service';
import { AppService } from '../../_services/app/app.service';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { CommunicationService } from '../../_services/communication/communication.service';
import { CredentialsService } from '../../_services/credentials/credentials.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { ResetterService } from '../../_services/reset/resetter.service';
import { ResourceManagerService } from '../../_services/resource-manager/resource-manager.service';
import { loadedText } from '../../_services/texts/texts';
import { errorSummary } from '../../_util/functions/error-details';
import { TapSequence } from '../../_util/functions/tap-sequence';
import { KEZComponent } from '../../_util/kez-component';
import { StartUp } from '../../start-up';
import { EnteredCredentials } from './entered-credentials';
import { describeSignInFailure, readSignInFailure, toSignInFailure } from './sign-in-failure';

const NAME = 'LoginPage';
const TAPS_TO_EXPORT = 11;

interface LoginForm {
  /** Only while nobody is remembered. */
  username?: FormControl<string>;
  password: FormControl<string>;
}

@Component({
  selector: 'app-login',
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonInput,
    IonSpinner,
    LogoComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage extends KEZComponent {
  private readonly communicationService = inject(CommunicationService);
  private readonly authenticationService = inject(AuthenticationService);
  private readonly appService = inject(AppService);
  private readonly resetterService = inject(ResetterService);
  private readonly resourceManagerService = inject(ResourceManagerService);
  private readonly alertService = inject(AlertService);
  private readonly keyboard = inject(OnScreenKeyboard);
  private readonly navigation = inject(NavController);
  private readonly startUp = inject(StartUp);
  private readonly enteredCredentials = inject(EnteredCredentials);

  private readonly usernameInput = viewChild<IonInput>('usernameInput');
  private readonly passwordInput = viewChild.required<IonInput>('passwordInput');

  readonly credentials = toSignal(inject(CredentialsService).credentials$, { requireSync: true });
  readonly credentialsAvailable = computed(() => !!this.credentials());
  readonly loginForm = computed(() => {
    const password = requiredText();
    return new FormGroup<LoginForm>(
      this.credentials() ? { password } : { username: requiredText(), password },
    );
  });

  readonly passwordType = signal<'password' | 'text'>('password');
  readonly passwordIcon = computed(() => (this.passwordType() === 'password' ? eyeOff : eye));
  readonly errorMessage = signal('');
  readonly authSetupFailedMessage = toSignal(
    this.authenticationService.setup.pipe(map(({ error }) => error?.message)),
  );
  readonly loading = signal(false);

  readonly version = signal('');
  readonly build = signal('');
  readonly versionVisible = toSignal(this.keyboard.isShown$.pipe(map((isShown) => !isShown)), {
    initialValue: true,
  });

  private readonly exportLogs = underIndicator(inject(LoadingService), (passphrase: string) =>
    this.resourceManagerService.transmitAnonymousLogs(passphrase),
  );
  private readonly logoTaps = new TapSequence(TAPS_TO_EXPORT);

  constructor() {
    super();
    void this.resizeByToolkit(true);
    void this.manageSubscription(
      this.communicationService.serverConfig$
        .pipe(filter((config) => !config))
        .subscribe(() => void this.usePreconfiguredServer()),
    );
    void this.manageSubscription(
      inject(ActivatedRoute)
        .queryParamMap.pipe(
          map((parameters) => parameters.get('error')),
          filter((failure) => failure !== null),
          switchMap((failure) => describeSignInFailure(this.translate, readSignInFailure(failure))),
        )
        .subscribe((text) => this.errorMessage.set(text)),
    );
    void this.showVersion();
  }

  override ngOnDestroy(): void {
    void this.resizeByToolkit(false);
    super.ngOnDestroy();
  }

  async login(): Promise<void> {
    const { username, password } = this.loginForm().controls;
    if (this.loading() || this.loginForm().invalid) return;
    this.loading.set(true);
    this.errorMessage.set('');
    const credentials = {
      // Phone keyboards add a blank after a completed word.
      username: this.credentials()?.username ?? username?.value.trim() ?? '',
      password: password.value,
    };
    try {
      await this.communicationService.serverConfigLoaded;
      if (this.communicationService.serverConfig$.value) {
        const wasSignedIn = this.authenticationService.authenticationState.value;
        await this.authenticationService.login(credentials);
        if (wasSignedIn) await this.startUp.openFirstMenu();
      } else {
        this.enteredCredentials.put(credentials);
        await this.navigation.navigateForward('/server-settings');
        this.loading.set(false);
      }
    } catch (error) {
      this.logger.error(NAME, '- Failed to login', errorSummary(error));
      this.errorMessage.set(await describeSignInFailure(this.translate, toSignInFailure(error)));
      this.loading.set(false);
    } finally {
      password.setValue('');
    }
  }

  togglePassword(): void {
    this.passwordType.update((type) => (type === 'password' ? 'text' : 'password'));
  }

  async usernameEnterPressed(): Promise<void> {
    await this.passwordInput().setFocus();
  }

  async passwordEnterPressed(): Promise<void> {
    if (this.loginForm().valid) return this.login();
    const isNameMissing = this.loginForm().controls.username?.value === '';
    await ((isNameMissing && this.usernameInput()) || this.passwordInput()).setFocus();
  }

  async changeUser(): Promise<void> {
    this.errorMessage.set('');
    await this.resetterService.clear();
  }

  async openServerSettings(): Promise<void> {
    await this.navigation.navigateForward('/server-settings');
  }

  /** Support has the user tap the logo eleven times to send the log without a sign-in. */
  async onHiddenFeatureClick(): Promise<void> {
    if (!this.logoTaps.tap()) return;
    const text = (name: string) => loadedText(this.translate, `PAGE.LOGIN.EXPORTLOG.${name}`);
    await this.alertService.show({
      title: await text('TITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONFIRM'),
      onConfirm: ({ passphrase }: { passphrase: string }) => void this.exportLogs(passphrase),
      inputs: [{ name: 'passphrase', type: 'password', placeholder: 'Passphrase' }],
      backdropDismiss: false,
    });
  }

  private async usePreconfiguredServer(): Promise<void> {
    await this.communicationService.serverConfigLoaded;
    if (this.communicationService.serverConfig$.value) return;
    const [first, ...others] = PRECONF_SERVERS;
    if (others.length) await this.navigation.navigateRoot('/server-settings');
    else if (first) await this.communicationService.useServerConfig(first);
  }

  private async showVersion(): Promise<void> {
    this.version.set((await this.appService.getAppVersion()) ?? '');
    this.build.set((await this.appService.getBuildNumber()) ?? '');
  }

  private async resizeByToolkit(active: boolean): Promise<void> {
    try {
      await this.keyboard.resizeByToolkit(active);
    } catch (error) {
      this.logger.warn(NAME, '- could not change how the keyboard makes room', error);
    }
  }
}

function requiredText(): FormControl<string> {
  return new FormControl('', { nonNullable: true, validators: (control) => Validators.required(control) });
}
