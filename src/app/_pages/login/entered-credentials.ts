import { Injectable } from '@angular/core';
import type { LoginCredentials } from '../../_services/authentication/authentication.service';

/**
 * Carries what the user typed on the login page to the server settings, which sign in once the server is saved.
 * Kept in memory only and given out once: the browser stores what a navigation carries.
 */
@Injectable({ providedIn: 'root' })
export class EnteredCredentials {
  private credentials: LoginCredentials | undefined;

  put(credentials: LoginCredentials): void {
    this.credentials = credentials;
  }

  take(): LoginCredentials | undefined {
    const { credentials } = this;
    this.credentials = undefined;
    return credentials?.username && credentials.password ? credentials : undefined;
  }
}
