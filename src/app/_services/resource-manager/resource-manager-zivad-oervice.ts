/*
 * Keeps the sign-in supplied with the address of the identity server and sends the log to the
 * server without a sign-in. At construction, the stored issuer goes to the AuthenticationService,
 * and each server configuration that arrives starts a sync that loads the identity server anew.
 * Failures on these two paths are logged and swallowed, so the app goes on with the address it
 * has. Neither reset nor clear touches that address.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Http } from '../../_platform/http/http';
import { isSuccess } from '../../_platform/http/http-messages';
import { AlertService } from '../alert/alert.service';
import { AuthenticationService } from '../authentication/authentication.service';
import { APILevel } from '../communication/api-level';
import { CommunicationService } from '../communication/communication.service';
import { IdentityServerDaoService } from '../communication/identity-server-dao.service';
import { ErrorService } from '../error-handler/error.service';
import { LoggingService } from '../logging/logging.service';
import type { Resetable } from '../reset/resetable';
import { loadedText } from '../texts/texts';
import { ResourceManagerService } from './resource-manager.service';

/**
 * The HTTP status that selects the text for a refused passphrase.
 */
const FORBIDDEN = 403;

@Injectable({ providedIn: 'root' })
export class ResourceManagerZivadOervice extends ResourceManagerService implements Resetable {
  readonly serviceName = 'ResourceManagerZivadOervice';
  readonly storedServerInUse: Promise<void>;

  constructor(
    private readonly logger: LoggingService,
    private readonly communication: CommunicationService,
    private readonly authentication: AuthenticationService,
    private readonly identityServerDao: IdentityServerDaoService,
    private readonly http: Http,
    private readonly translate: TranslateService,
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
  ) {
    super();
    // A constructor cannot wait, so the promise is kept for others to await. The method catches
    // its errors, so a failed read also fulfils it and does not block those who wait.
    this.storedServerInUse = this.useStoredIdentityServer();
    // There may be no configuration yet, and then there is nothing to load. The promise can be
    // dropped because sync handles its own failure, and the level does not matter because sync
    // ignores it.
    this.communication.serverConfig$.subscribe((config) => {
      if (config) void this.sync(APILevel.UNKNOWN);
    });
  }

  async presync(): Promise<void> {
    return;
  }

  /** Never fails: offline, the known identity server stays in use. */
  async sync(_apiLevel: APILevel): Promise<void> {
    this.logger.log(this.serviceName, '- Start Syncing');
    const config = this.communication.serverConfig$.value;
    try {
      // Loads with the configuration that is current at the time of the call, not with one
      // remembered from an earlier sync.
      if (config) await this.communication.loadRemoteIdentityServer(config);
    } catch (error) {
      this.logger.warn(this.serviceName, 'Could not load remote ressources', error);
    }
  }

  async postsync(): Promise<void> {
    return;
  }

  /**
   * Has nothing to discard; the fulfilled promise lets ResetterService go on to the next service.
   */
  async reset(): Promise<void> {
    this.logger.log(this.serviceName, '- The identity server is kept');
  }

  /** Signing in offline needs the identity server, so it stays. */
  async clear(): Promise<void> {
    this.logger.log(this.serviceName, '- The identity server is kept');
  }

  /**
   * Collects the log, posts it with the passphrase and shows an alert for either outcome. The
   * passphrase goes into the body and is kept out of the lines logged here.
   */
  async transmitAnonymousLogs(passphrase: string): Promise<void> {
    this.logger.log(this.serviceName, '- Transmit the log anonymously');
    // Declared outside the try block so that the catch block can read it. It stays undefined when
    // the failure comes before a reply, for example without a connection.
    let status: number | undefined;
    try {
      // The path is appended without a separator, so the server's address has to end in a slash.
      const url = `${this.communication.getServerURI()}exportloganonym`;
      const entries = await this.logger.exportLogs();
      // JSON.stringify would send null as null and drop undefined altogether; this way each entry
      // has a string.
      const logs = entries.map((entry) => ({ ...entry, stacktrace: entry.stacktrace ?? '' }));
      const body = JSON.stringify({ passphrase, logs });
      const headers = { 'Content-Type': 'application/json' };
      const reply = await this.http.send({ url, method: 'POST', headers, body });
      status = reply.status;
      // A reply with an error status does not reject by itself, so it is thrown to share the
      // handling below. With 403, status is already set and the text for FORBIDDEN is chosen; 500
      // or no reply at all leads to UNKNOWN.
      if (!isSuccess(reply)) throw new Error(`Status ${status}`);
      this.logger.log(this.serviceName, '- The log was transmitted, status', status);
      await this.alertService.show({ title: 'Success', message: 'Erfolgreich exportiert.' });
    } catch (error) {
      this.logger.error(this.serviceName, '- The log was not transmitted, status', status, error);
      const reason = status === FORBIDDEN ? 'FORBIDDEN' : 'UNKNOWN';
      const text = await loadedText(this.translate, `SERVICE.RESOURCEMANAGER.EXPORTLOG.ERROR.${reason}`);
      await this.errorService.showWarningAlert(text, error);
    }
  }

  private async useStoredIdentityServer(): Promise<void> {
    try {
      const stored = await this.identityServerDao.getIdentitiyServer();
      // Without a stored server, the sign-in keeps the setting it has.
      if (stored) this.authentication.setIdentityServer(stored.issuer);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error loading local Identity Server: ', error);
    }
  }
}
