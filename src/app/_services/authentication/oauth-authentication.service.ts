import { EnvironmentInjector, Injectable, isDevMode } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { AuthConfig, OAuthService } from 'angular-oauth2-oidc';
import { Mutex } from 'async-mutex';
import { BehaviorSubject } from 'rxjs';
import { Http } from '../../_platform/http/http';
import { errorSummary } from '../../_util/functions/error-details';
import { sharedAttempt } from '../../_util/functions/shared-attempt';
import { textMember } from '../../_util/functions/values';
import { AlertService } from '../alert/alert.service';
import { LoggingService } from '../logging/logging.service';
import { loadedText } from '../texts/texts';
import { AuthenticationService, AuthenticationSetup, LoginCredentials } from './authentication.service';
import { isGrantRefused } from './grant-refusal';
import { MobileOAuthStorageService } from './mobile-oauth-storage.service';

const NAME = 'OauthAuthenticationService';
/** The stored item that names the issuer of the stored tokens. */
const TOKEN_ISSUER = 'issuer';
/** How long after a failure a sign-in that has run out is tried again. */
const RETRY_MS = 15_000;

const authenticationConfig: AuthConfig = {
  clientId: 'kez.app',
  scope: 'openid profile email offline_access',
  redirectUri: `${location.origin}/login`,
  sessionChecksEnabled: true,
  oidc: false,
  disableAtHashCheck: true,
  // The client otherwise takes a token for valid until ten minutes after its end.
  clockSkewInSec: 0,
  // An identity server may have its endpoints at another address than its own.
  strictDiscoveryDocumentValidation: false,
  // A phone reaches the development server by its plain address.
  requireHttps: isDevMode() ? false : 'remoteOnly',
};

@Injectable({ providedIn: 'root' })
export class OauthAuthenticationService extends AuthenticationService {
  readonly authenticationState = new BehaviorSubject(false);
  readonly setup = new BehaviorSubject<AuthenticationSetup>({ finished: false });
  private setupFinished: Promise<boolean> | undefined;
  private identityServer: string | undefined;
  private client: OAuthService | undefined;
  private readonly loadedClient = sharedAttempt(() => this.loadClient());
  /** Set-ups and grants take turns: each would otherwise overwrite the tokens of the other. */
  private readonly turns = new Mutex();
  private refreshing: Promise<boolean> | undefined;
  private signOuts = 0;
  private retry: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly logger: LoggingService,
    private readonly storage: MobileOAuthStorageService,
    private readonly http: Http,
    private readonly translate: TranslateService,
    private readonly alertService: AlertService,
    private readonly injector: EnvironmentInjector,
  ) {
    super();
  }

  setIdentityServer(issuer: string | undefined): void {
    if (issuer && issuer === this.identityServer) {
      this.logger.log(NAME, '- the identity server is already in use');
      return;
    }
    this.identityServer = issuer;
    if (this.setup.value.error) this.setup.next({ finished: false });
    this.setupFinished = this.setUp(issuer);
    // Whoever asks later still gets the failure; `setup` has told it.
    this.setupFinished.catch(() => {});
  }

  finishedSetup(): Promise<boolean> | undefined {
    return this.setupFinished;
  }

  async login({ username, password }: LoginCredentials): Promise<void> {
    const client = await this.getClient();
    await this.turns.runExclusive(async () => {
      await this.loadDiscoveryDocument(client);
      try {
        await client.fetchTokenUsingPasswordFlow(username, password);
        await this.loadUserProfile(client);
      } catch (error) {
        this.logger.error(NAME, '- Could not log in user: ', errorSummary(error));
        throw error;
      }
      // An app that ends here would else start signed in, but without the user's name.
      await this.storage.isStored();
      this.publish(true);
    });
  }

  async authenticate(): Promise<boolean | undefined> {
    const client = await this.getClient();
    if (client.hasValidAccessToken()) {
      this.publish(true);
      return true;
    }
    if (client.getRefreshToken()) {
      try {
        this.publish(await this.refreshToken());
      } catch (error) {
        this.logger.warn(NAME, '- Could not refresh token', errorSummary(error));
        this.publish(client.hasValidAccessToken());
      }
    } else {
      this.logger.log(NAME, '- No Refresh Token available');
    }
    return undefined;
  }

  /** Requests that come together share one grant: the server takes a refresh token only once. */
  refreshToken(): Promise<boolean> {
    return (this.refreshing ??= this.refresh().finally(() => (this.refreshing = undefined)));
  }

  async isAuthenticated(): Promise<boolean> {
    const { error } = this.setup.value;
    if (error) throw error;
    return this.authenticationState.value;
  }

  hasRefreshToken(): boolean {
    return !!this.client?.getRefreshToken();
  }

  async logout(): Promise<void> {
    await this.getClient();
    const text = (key: string) => loadedText(this.translate, `COMMON.LOGOUT.${key}`);
    await this.alertService.show({
      title: await text('TITLE'),
      subtitle: await text('SUBTITLE'),
      message: await text('MESSAGE'),
      confirm: await text('CONFIRM'),
      onConfirm: () => this.logoutWithoutAlert(),
      confirmCssClass: 'danger',
      cancel: await text('CANCEL'),
    });
  }

  logoutWithoutAlert(): void {
    this.signOuts += 1;
    this.client?.logOut(true);
    this.publish(false);
  }

  /** Empty of a token while the stored one belongs to another identity server than the one to be used. */
  getAuthorizationHeader(): string {
    const isForeign = this.identityServer && this.storage.getItem(TOKEN_ISSUER) !== this.identityServer;
    return `Bearer ${(!isForeign && this.client?.getAccessToken()) || ''}`;
  }

  getUserName(): string {
    return textMember(this.client?.getIdentityClaims(), 'preferred_username') ?? '';
  }

  private async setUp(issuer: string | undefined): Promise<boolean> {
    try {
      if (!issuer) throw new Error('Undefined IdentityServer');
      await this.storage.isLoaded();
      const client = await this.loadedClient();
      await this.turns.runExclusive(() => this.useIssuer(client, issuer));
      if (issuer === this.identityServer) this.setup.next({ finished: true });
      return true;
    } catch (error) {
      this.logger.error(NAME, '- the set-up failed', error);
      if (issuer === this.identityServer) {
        // Naming the same issuer again then tries again.
        this.identityServer = undefined;
        this.setup.next({
          finished: false,
          error: error instanceof Error ? error : new Error(String(error)),
        });
      }
      throw error;
    }
  }

  private async loadClient(): Promise<OAuthService> {
    const { createOidcClient } = await import('./oidc-client');
    const client = createOidcClient(
      this.injector,
      this.http,
      this.storage,
      this.logger,
      authenticationConfig,
    );
    this.client = client;
    // The user may have signed out while it was being loaded.
    if (this.signOuts) client.logOut(true);
    client.events.subscribe(({ type }) => {
      this.logger.log(NAME, '- event', type);
      if (type === 'token_expires') {
        this.refreshToken().catch((error: unknown) =>
          this.logger.warn(NAME, '- Could not refresh token', errorSummary(error)),
        );
      } else if (type === 'discovery_document_load_error') {
        this.logger.warn(NAME, '- the identity server cannot be reached, going on offline');
      }
    });
    return client;
  }

  private async useIssuer(client: OAuthService, issuer: string): Promise<void> {
    if (issuer !== this.identityServer) return;
    const tokenIssuer = this.storage.getItem(TOKEN_ISSUER);
    if (tokenIssuer !== issuer) {
      if (tokenIssuer) this.logoutWithoutAlert();
      this.storage.setItem(TOKEN_ISSUER, issuer);
    }
    client.configure({ ...authenticationConfig, issuer });
    if (client.hasValidAccessToken()) {
      this.publish(true);
      void this.loadDiscoveryDocument(client);
      return;
    }
    await this.loadDiscoveryDocument(client);
    try {
      this.publish(!!client.getRefreshToken() && (await this.renew(client)));
    } catch (error) {
      this.settleFailedRenewal(client, error);
    }
  }

  /** Without it the app goes on offline. */
  private async loadDiscoveryDocument(client: OAuthService): Promise<void> {
    if (client.tokenEndpoint) return;
    try {
      await this.discover(client);
    } catch (error) {
      this.logger.warn(NAME, '- Could not load the discovery document', errorSummary(error));
    }
  }

  private async discover(client: OAuthService): Promise<void> {
    const { issuer = '' } = client;
    try {
      await client.loadDiscoveryDocument();
    } catch (error) {
      if (error !== 'discovery_document_validation_error') throw error;
      // The client compares letter by letter, but some servers write themselves with a slash at the end, some without.
      client.issuer = issuer.endsWith('/') ? issuer.slice(0, -1) : `${issuer}/`;
      await client.loadDiscoveryDocument().catch((repeated: unknown) => {
        client.issuer = issuer;
        throw repeated;
      });
    }
  }

  /** A sign-in without the user's name is none: actions are sent under it. */
  private async loadUserProfile(client: OAuthService): Promise<void> {
    try {
      await client.loadUserProfile();
    } catch (error) {
      this.logoutWithoutAlert();
      throw error;
    }
  }

  private async refresh(): Promise<boolean> {
    const client = await this.getClient();
    return this.turns.runExclusive(async () => {
      if (!client.tokenEndpoint) await this.discover(client);
      try {
        return await this.renew(client);
      } catch (error) {
        return this.settleFailedRenewal(client, error);
      }
    });
  }

  /** False when the user signed out meanwhile: the new tokens are then dropped. */
  private async renew(client: OAuthService): Promise<boolean> {
    if (!client.getRefreshToken()) throw new Error('No Refresh Token available');
    const { signOuts } = this;
    await client.refreshToken();
    await this.storage.isStored();
    if (signOuts === this.signOuts) this.publish(true);
    else this.logoutWithoutAlert();
    return this.authenticationState.value;
  }

  /**
   * Gives whether the user is still signed in. Only a refusal deletes the tokens: after any other failure they serve
   * again once the server answers.
   */
  private settleFailedRenewal(client: OAuthService, error: unknown): boolean {
    this.logger.warn(NAME, '- Could not refresh token', errorSummary(error));
    if (isGrantRefused(error)) {
      this.logger.log(NAME, 'grant invalid, force a new login');
      this.logoutWithoutAlert();
    } else {
      this.publish(client.hasValidAccessToken());
    }
    return this.authenticationState.value;
  }

  private async getClient(): Promise<OAuthService> {
    await this.setupFinished;
    if (!this.client) throw new Error('No identity server is known yet; check the server settings');
    return this.client;
  }

  private publish(isSignedIn: boolean): void {
    clearTimeout(this.retry);
    if (!isSignedIn && this.hasRefreshToken())
      this.retry = setTimeout(() => void this.authenticate().catch(() => undefined), RETRY_MS);
    if (isSignedIn !== this.authenticationState.value) this.authenticationState.next(isSignedIn);
  }
}
