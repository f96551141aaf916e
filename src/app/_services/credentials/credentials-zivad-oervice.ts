/*
 * Publishes the last signed-in user and keeps the name in storage. Each true authentication state
 * publishes the current user name and then stores it; false states are filtered out, so a sign-out
 * leaves the user known. At the start the stored user is loaded, but gives way to one already
 * published.
 */
import { Injectable } from '@angular/core';
import { BehaviorSubject, filter } from 'rxjs';
import { AuthenticationService } from '../authentication/authentication.service';
import { LocalDataService } from '../initialize/local-data.service';
import { LoggingService } from '../logging/logging.service';
import type { Resetable } from '../reset/resetable';
import { CredentialsDaoService } from './credentials-dao.service';
import { Credentials, CredentialsService } from './credentials.service';

@Injectable({ providedIn: 'root' })
export class CredentialsZivadOervice extends LocalDataService implements CredentialsService, Resetable {
  readonly serviceName = 'CredentialsZivadOervice';
  readonly credentials$ = new BehaviorSubject<Credentials | undefined>(undefined);

  constructor(
    logger: LoggingService,
    private readonly dao: CredentialsDaoService,
    private readonly authentication: AuthenticationService,
  ) {
    super(logger);
    this.authentication.authenticationState.pipe(filter(Boolean)).subscribe(() => this.rememberUser());
  }

  async reset(): Promise<void> {
    this.logger.log(this.serviceName, '- Credentials are not resetable');
  }

  async clear(): Promise<void> {
    // Storage first: if it fails, subscribers keep the user that is still stored.
    await this.dao.clear();
    this.credentials$.next(undefined);
  }

  protected async loadLocalData(): Promise<void> {
    const stored = await this.dao.getCredentials();
    // Somebody may have signed in meanwhile.
    this.credentials$.next(this.credentials$.value ?? stored);
  }

  private rememberUser(): void {
    // Built without isRecovered, so a sign-in ends the recovered state.
    const credentials = { username: this.authentication.getUserName() };
    this.credentials$.next(credentials);
    // Not awaited: subscribers know the user before the write is done, and a failed write is only
    // logged.
    this.dao
      .saveCredentials(credentials)
      .catch((error: unknown) => this.logger.error(this.serviceName, '- Could not store the user', error));
  }
}
