/*
 * Lets the user choose, type or scan the address of a server, checks it and puts it into use. One
 * record holds the server in use or chosen, another what was typed or scanned, and `isDirty`
 * decides which of the two is shown and saved. Saving cleans the host, asks the server for its
 * identity server, stores the record and then signs in or goes back to the login page. If the
 * check or the storing fails, the user stays here with an error message.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { PRECONF_SERVERS } from '../../../environments/preconf-servers';
import { CUSTOM_SERVER, DEFAULT_SERVER, PROTOCOL } from '../../../environments/server-defaults';
import { LogoComponent } from '../../_components/logo/logo.component';
import { PageHeader } from '../../_components/page-header/page-header.component';
import { AuthenticationService } from '../../_services/authentication/authentication.service';
import { BarCodeService } from '../../_services/barcode/bar-code.service';
import { CommunicationService } from '../../_services/communication/communication.service';
import { serverAddress, type ServerConfig } from '../../_services/communication/server-config';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { loadedText } from '../../_services/texts/texts';
import { errorSummary, messageOf } from '../../_util/functions/error-details';
import { KEZComponent } from '../../_util/kez-component';
import { EnteredCredentials } from '../login/entered-credentials';
import { writeSignInFailure } from '../login/sign-in-failure';
import { readScannedServerConfig } from './scanned-server-config';

const NAME = 'ServerSettingsPage';

type InputEdited = CustomEvent<{ value?: string | null }>;

@Component({
  selector: 'app-server-settings',
  templateUrl: './server-settings.page.html',
  imports: [
    IonButton,
    IonContent,
    IonInput,
    IonSelect,
    IonSelectOption,
    LogoComponent,
    PageHeader,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServerSettingsPage extends KEZComponent {
  private readonly communicationService = inject(CommunicationService);
  private readonly authenticationService = inject(AuthenticationService);
  private readonly barCodeService = inject(BarCodeService);
  private readonly errorService = inject(ErrorService);
  private readonly loadingService = inject(LoadingService);
  private readonly navigation = inject(NavController);
  /** From the login page, which found no server to sign in at. */
  private readonly credentials = inject(EnteredCredentials).take();

  readonly preconfServers = PRECONF_SERVERS;
  /** The server in use, or the one chosen from the list. */
  readonly serverConfig = signal<ServerConfig>({ ...DEFAULT_SERVER });
  /**
   * This first value is not shown: an edit and a scan both replace the record before they set
   * `isDirty`.
   */
  readonly customConfig = signal<ServerConfig>({ ...CUSTOM_SERVER });
  /** The custom record was edited or scanned, so it is shown and saved. */
  readonly isDirty = signal(false);
  /**
   * Edits start from this value too. The first one therefore copies the server in use, and a
   * changed host keeps its port; later ones build on the custom record.
   */
  readonly shownConfig = computed(() => (this.isDirty() ? this.customConfig() : this.serverConfig()));
  /**
   * Decided by the name of the chosen record, not by `isDirty`.
   */
  readonly disabledEditing = computed(() => this.serverConfig().name !== CUSTOM_SERVER.name);
  readonly showQRButton = this.barCodeService.isAvailable;
  readonly errorMessage = signal('');

  /** The indicator takes the focus from the field that was edited last, which then reports its change. */
  readonly onSave = underIndicator(this.loadingService, async () => {
    this.errorMessage.set('');
    // Cleaned before the check, so that the address shown, asked and stored is the same. The
    // record behind `shownConfig` is replaced as well, or the fields would go on showing the raw
    // text.
    const config = withCleanHost(this.shownConfig());
    this.serverConfig.set(config);
    if (this.isDirty()) this.customConfig.set(config);
    if (await this.useServer(config)) await this.signIn();
  });

  constructor() {
    super();
    // As long as no server is in use, the default is shown. A later value replaces the chosen
    // record but leaves `isDirty` alone, so what was typed stays visible.
    void this.manageSubscription(
      this.communicationService.serverConfig$.subscribe((config) =>
        config ? this.serverConfig.set(config) : this.loadDefaultServerConfig(),
      ),
    );
  }

  /**
   * The record in use is another object than its entry in the list, so names are compared. If one
   * side is absent, both must be the same empty value.
   */
  readonly compareWith = (one: ServerConfig | null, other: ServerConfig | null): boolean =>
    one && other ? one.name === other.name : one === other;

  loadDefaultServerConfig(): void {
    this.serverConfig.set({ ...DEFAULT_SERVER });
  }

  hostEdited(event: InputEdited): void {
    this.edit('host', event);
  }

  portEdited(event: InputEdited): void {
    this.edit('port', event);
  }

  queryStringEdited(event: InputEdited): void {
    this.edit('queryString', event);
  }

  selectionChanged(selected: ServerConfig): void {
    // Set first, because `disabledEditing` is computed from it. Choosing the custom entry keeps
    // what was typed; any other entry hides it.
    this.serverConfig.set(selected);
    if (this.disabledEditing()) this.isDirty.set(false);
  }

  async scanQR(): Promise<void> {
    const scanned = await this.barCodeService.scanQRCode();
    if (!scanned) {
      this.logger.log(NAME, '- QR Scan canceled');
      return;
    }
    try {
      // The reading throws before anything is set, so a malformed code leaves the shown record as
      // it was.
      this.customConfig.set(readScannedServerConfig(scanned.data));
      this.isDirty.set(true);
    } catch (error) {
      this.logger.warn(NAME, '- Error converting scanned QR Code to a server config');
      const text = await loadedText(this.translate, 'PAGE.SERVERSETTINGS.ERRORS.MALFORMEDQR');
      await this.errorService.showErrorAlert(text, error);
    }
  }

  private edit(member: 'host' | 'port' | 'queryString', { detail }: InputEdited): void {
    // A cleared field may report null or undefined, which becomes an empty text.
    const config = { ...this.shownConfig(), [member]: detail.value?.trim() ?? '' };
    this.customConfig.set(config);
    // Changes the shared object in place, so the typed values outlast this page until the app
    // ends.
    Object.assign(CUSTOM_SERVER, config);
    this.isDirty.set(true);
  }

  /** False when the server does not answer as one, or cannot be stored; nothing has changed then. */
  private async useServer(config: ServerConfig): Promise<boolean> {
    // Read before the new record is stored, since afterwards the old one could no longer be told.
    const previous = this.communicationService.serverConfig$.value;
    try {
      await this.checkServer(config);
      try {
        await this.communicationService.useServerConfig({ ...config });
      } catch (error) {
        // Only a failed storing needs the way back. `returnTo` swallows its own failure, so the
        // error that reaches the user is that of the storing.
        if (previous) await this.returnTo(previous);
        throw error;
      }
      return true;
    } catch (error) {
      this.logger.error(NAME, '- Error trying to save the server config', errorSummary(error));
      const text = await loadedText(this.translate, 'PAGE.SERVERSETTINGS.ERRORS.SAVE');
      this.errorMessage.set(`${text}: ${messageOf(error) ?? ''}`);
      return false;
    }
  }

  private async checkServer(config: ServerConfig): Promise<void> {
    // An empty host, or an address with a user name or password, fails here before any request is
    // sent.
    const isUsable = config.host && !misleads(config);
    // Awaited before the look at `setup`, whose error then tells about this server and not about
    // the one before.
    if (isUsable) await this.communicationService.loadRemoteIdentityServer(config);
    // Any web site may answer; only a back end names an identity server.
    if (!isUsable || this.authenticationService.setup.value.error)
      throw new Error(
        await loadedText(this.translate, 'SERVICE.RESOURCEMANAGER.SERVER-CONFIG.ERROR.NO-CONNECTION'),
      );
  }

  /** The sign-in has already been set up with the new server. */
  private async returnTo(previous: ServerConfig): Promise<void> {
    try {
      await this.communicationService.loadRemoteIdentityServer(previous);
    } catch (error) {
      this.logger.warn(NAME, '- Could not set up the sign-in with the old server', errorSummary(error));
    }
  }

  /** After a sign-in the root component opens the first screen. */
  private async signIn(): Promise<void> {
    if (!this.credentials) {
      await this.navigation.navigateBack('/login');
      return;
    }
    try {
      await this.authenticationService.login(this.credentials);
    } catch (error) {
      this.logger.error(NAME, '- Failed to login', errorSummary(error));
      // The new server stays in use; the login page gets the reason in its query.
      await this.navigation.navigateBack('/login', { queryParams: { error: writeSignInFailure(error) } });
    }
  }
}

/** Users leave out the scheme, which no address does without, or some of its slashes. */
function withCleanHost(config: ServerConfig): ServerConfig {
  const host = config.host.replace(/^\/+|\/+$/g, '');
  // `http:/localhost` gives `http:` and `localhost`. Without a scheme nothing matches, and both
  // names stay undefined.
  const [, scheme, name] = /^(https?:)\/*(.+)$/i.exec(host) ?? [];
  if (scheme && name) return { ...config, host: `${scheme}//${name}` };
  return { ...config, host: !host || /^https?:$/i.test(host) ? host : PROTOCOL + host };
}

/** What stands before an "@" is no host: a scanned port could lead elsewhere than the host that the user reads. */
function misleads(config: ServerConfig): boolean {
  try {
    // An address that cannot be parsed throws here and is refused as well.
    const { username, password } = new URL(serverAddress(config));
    return Boolean(username || password);
  } catch {
    return true;
  }
}
