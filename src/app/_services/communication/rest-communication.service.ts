/*
 * Sends remote actions to the back end and keeps the server configuration that gives their
 * address. An action is first turned into address, headers and body, then sent; a successful reply
 * yields its body, anything else ends as an exception. A 401 also starts a renewal of the sign-in,
 * which reloads the identity server before it tries the refresh token. Building a request throws
 * while no configuration is present, so early callers have to wait for the initial load.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { RemoteAction } from '../../_model/remote-action';
import { AppState } from '../../_platform/app-state/app-state';
import { Http } from '../../_platform/http/http';
import { type HttpReply, isSuccess } from '../../_platform/http/http-messages';
import { textMember } from '../../_util/functions/values';
import { AlertService } from '../alert/alert.service';
import { AppService } from '../app/app.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { LoggingService } from '../logging/logging.service';
import { FALLBACK_LANGUAGE } from '../texts/provide-texts';
import { loadedText } from '../texts/texts';
import { APILevel, convertToValidApiLevel } from './api-level';
import { CommunicationDaoService } from './communication-dao.service';
import { CommunicationService } from './communication.service';
import { HttpFailure } from './http-failure';
import { IdentityServer, IdentityServerDaoService } from './identity-server-dao.service';
import { RequestBodyService } from './request-body.service';
import { RequestEnvelopeService } from './request-envelope.service';
import { serverAddress, ServerConfig } from './server-config';
import { ServerRequest } from './server-request';

const NAME = 'RestCommunicationService';
const UNAUTHORIZED = 401;

@Injectable({ providedIn: 'root' })
export class RestCommunicationService extends CommunicationService {
  /**
   * Undefined until a configuration was loaded or chosen, and it stays so when none is stored or
   * loading fails.
   */
  readonly serverConfig$ = new BehaviorSubject<ServerConfig | undefined>(undefined);
  /**
   * Resolves even when loading failed, so whoever waits for it must still check that there is a
   * configuration.
   */
  readonly serverConfigLoaded: Promise<void>;
  /**
   * Applies to requests that ask for it and to loading the identity server; other requests pass no
   * limit.
   */
  timeout = 30_000;
  maxWidth: number | undefined;
  maxHeight: number | undefined;

  constructor(
    private readonly logger: LoggingService,
    private readonly http: Http,
    private readonly appState: AppState,
    private readonly translate: TranslateService,
    private readonly authentication: AuthenticationService,
    private readonly app: AppService,
    private readonly envelope: RequestEnvelopeService,
    private readonly bodies: RequestBodyService,
    private readonly alertService: AlertService,
    private readonly dao: CommunicationDaoService,
    private readonly identityServerDao: IdentityServerDaoService,
  ) {
    super();
    // Not awaited, as a constructor cannot wait; the promise is kept for those who need the
    // result.
    this.serverConfigLoaded = this.loadServerConfig();
  }

  /**
   * Saves before it publishes: when saving fails, subscribers keep the former configuration and
   * the caller gets the error.
   */
  async useServerConfig(config: ServerConfig): Promise<void> {
    try {
      await this.dao.saveServerConfig(config);
    } catch (error) {
      this.logger.error(NAME, '- Error Saving Server Config', error);
      throw error;
    }
    this.serverConfig$.next(config);
  }

  getServerURI(): string {
    const config = this.serverConfig$.value;
    if (config) return serverAddress(config);
    const message = '- Could not generate Server Request for Remote Action without a valid Server Config';
    this.logger.warn(NAME, message);
    throw new Error(`${NAME} ${message}`);
  }

  async getServerRequest(remoteAction: RemoteAction): Promise<ServerRequest> {
    // The base address ends in the "/" of queryString, so the endpoint is appended without one:
    // "/rest/" and "api" give "/rest/api".
    const url = this.getServerURI() + remoteAction.endpoint;
    // No copy is made here: the members below are set on the very object that the action yields as
    // its data.
    const body = remoteAction.data ?? {};
    const headers: Record<string, string> = {};
    body['curTs'] = Date.now();
    if (remoteAction.authenticationRequired) {
      Object.assign(body, await this.envelope.getMembers());
      headers['Authorization'] = this.authentication.getAuthorizationHeader();
    }
    // Comes after all members are in the body. Only the list of files is returned, and the same
    // body object goes into the request.
    const filesToDelete = await this.bodies.postProcessRequest(body, this.maxWidth, this.maxHeight);
    headers['Content-Type'] = 'application/json';
    headers['Accept-Language'] = this.translate.getCurrentLang() ?? FALLBACK_LANGUAGE;
    return { url, headers, body, httpMethod: remoteAction.httpMethod, filesToDelete };
  }

  async sendRequest(
    url: string,
    headers: Record<string, string>,
    body: Record<string, unknown>,
    httpMethod: string,
    useTimeout = false,
  ): Promise<unknown> {
    try {
      // encodeURI also encodes a "%", so the address must come in unencoded: "%20" would go out as
      // "%2520". Any method but GET is sent as POST; with GET the body serves only the log below.
      const reply = await this.http.send({
        url: encodeURI(url),
        headers,
        ...(httpMethod === 'GET' ? { method: 'GET' } : { method: 'POST', body: JSON.stringify(body) }),
        timeout: useTimeout ? this.timeout : undefined,
      });
      if (isSuccess(reply)) return reply.body;
      this.logger.log(NAME, '- request failed with status', reply.status, url);
      // Awaited before the failure is thrown, so a caller that sees the 401 can already read the
      // new sign-in state. An exception from the renewal replaces the HttpFailure.
      if (reply.status === UNAUTHORIZED) await this.renewSignIn();
      // A status such as 200 gets here only when isSuccess refused the reply, and ends as a plain
      // Error. A 404 or 401 goes on to become an HttpFailure, whose status callers can test.
      if (reply.status < 300) throw new Error('A web page answered in place of the back end');
      throw failureOf(reply);
    } catch (error) {
      this.logger.error(NAME, '- Error while executing http request', url, error);
      this.logger.warn(NAME, 'body of failed call', this.bodies.describe(body));
      throw error;
    }
  }

  async requestTokenId(): Promise<void> {
    if (!this.appState.isActive) return this.logger.log(NAME, '- no token request while in the background');
    if ((await this.app.getTokenId()) !== undefined) {
      return this.logger.log(NAME, '- no token request: the device has its token id');
    }
    // The reply is dropped, while a failure of the request rejects to the caller.
    await this.request(new RemoteAction({ endpoint: 'noop', data: {}, cachable: false, fifo: false }));
  }

  /**
   * Does not pass on a failed probe: a missing configuration, a time-out or an error status all
   * give the level that stands for null.
   */
  async checkBackendApi(): Promise<APILevel> {
    try {
      return convertToValidApiLevel(await this.probeApi());
    } catch (error) {
      this.logger.warn(
        NAME,
        '- checkBackendApi received an error -> probably old Backend, default to UNKNOWN APILevel',
        error,
      );
      return convertToValidApiLevel(null);
    }
  }

  /**
   * Takes the configuration as an argument, so it also works for one that is not in use yet. It
   * calls http directly instead of sendRequest, because a 401 there would start renewSignIn, which
   * calls this method again.
   */
  async loadRemoteIdentityServer(config: ServerConfig): Promise<void> {
    try {
      const url = `${serverAddress(config)}identityserver`;
      // The user waits for it, and a mistyped address often gives silence in place of a failure.
      const reply = await this.http.send({ url, method: 'GET', timeout: this.timeout });
      if (!isSuccess(reply)) throw new Error(`The server answered with status ${reply.status}`);
      await this.useIdentityServer(reply.body);
    } catch (error) {
      this.logger.error(NAME, '- Could not load the identity server', error);
      const key = 'SERVICE.RESOURCEMANAGER.SERVER-CONFIG.ERROR.NO-CONNECTION';
      // The user gets one translated text for each kind of failure here, including a refused
      // record; the actual error stays available as the cause.
      throw new Error(await loadedText(this.translate, key), { cause: error });
    }
  }

  private async loadServerConfig(): Promise<void> {
    try {
      const stored = await this.dao.loadServerConfig();
      // The user may have chosen another one meanwhile.
      if (!this.serverConfig$.value) this.serverConfig$.next(stored);
    } catch (error) {
      // Only logged, so that serverConfigLoaded still resolves.
      this.logger.error(NAME, '- Failed loading local server config', error);
    }
  }

  private async request(action: RemoteAction, useTimeout = false): Promise<unknown> {
    const { url, headers, body, httpMethod } = await this.getServerRequest(action);
    return this.sendRequest(url, headers, body, httpMethod, useTimeout);
  }

  /**
   * With a time-out, since whoever synchronises waits for it.
   * An unauthorised reply tells nothing about the level: once signed in again, the question is repeated.
   */
  private async probeApi(): Promise<unknown> {
    const action = { endpoint: 'api', cachable: false, fifo: false, httpMethod: 'GET' };
    try {
      // Each attempt has its own data object, so the second does not start with the members that
      // getServerRequest added for the first.
      return await this.request(new RemoteAction({ ...action, data: {} }), true);
    } catch (error) {
      // sendRequest has already tried to renew the sign-in when this error arrives, so a true
      // state now means that a repetition can succeed. The second attempt is not caught, which
      // limits the probe to two requests.
      const isRenewed = error instanceof HttpFailure && error.status === UNAUTHORIZED;
      if (!isRenewed || !this.authentication.authenticationState.value) throw error;
      return this.request(new RemoteAction({ ...action, data: {} }), true);
    }
  }

  /** The failed request itself is not repeated: a queued action goes out again in a later run. */
  private async renewSignIn(): Promise<void> {
    // Signed out while the request was under way.
    if (!this.authentication.authenticationState.value && !this.authentication.hasRefreshToken()) return;
    this.logger.log(NAME, '- the user is no longer authorised');
    const config = this.serverConfig$.value;
    // Comes before the refresh because it may set another issuer for the authentication. If it
    // fails, the refresh token is not tried.
    if (config) await this.loadRemoteIdentityServer(config);
    if (await this.authentication.refreshToken()) return;
    const key = 'SERVICE.REST-COMMUNICATION.HTTP-ERROR.UNAUTHORIZED';
    await this.alertService.show({
      title: await loadedText(this.translate, `${key}.TITLE`),
      message: await loadedText(this.translate, `${key}.MESSAGE`),
    });
  }

  /**
   * A record with an issuer is saved and then used. Without one, a saved identity server makes
   * this throw; only when none is saved is the issuer unset.
   */
  private async useIdentityServer(record: unknown): Promise<void> {
    if (isIdentityServer(record)) {
      await this.identityServerDao.saveIdentitiyServer(record);
      this.authentication.setIdentityServer(record.issuer);
    } else if (await this.identityServerDao.getIdentitiyServer()) {
      throw new Error('The server named no identity server; the known one stays in use');
    } else {
      this.authentication.setIdentityServer(undefined);
    }
  }
}

function isIdentityServer(record: unknown): record is IdentityServer {
  return !!textMember(record, 'issuer');
}

/**
 * Keeps the status and the whole reply; message and code are read only when the reply has a body.
 */
function failureOf(reply: HttpReply): HttpFailure {
  const { status, body } = reply;
  if (body === undefined || body === null || body === '') return new HttpFailure(status, reply);
  const message = textMember(body, 'message');
  return new HttpFailure(status, reply, { message, messageCode: textMember(body, 'messageCode') });
}
