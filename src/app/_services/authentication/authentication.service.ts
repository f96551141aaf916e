import { BehaviorSubject } from 'rxjs';

export interface LoginCredentials {
  username: string;
  password: string;
}

export interface AuthenticationSetup {
  finished: boolean;
  error?: Error;
}

/** The sign-in at the company's identity server. */
export abstract class AuthenticationService {
  /** True while the user is signed in; published only when it changes. */
  abstract readonly authenticationState: BehaviorSubject<boolean>;
  abstract readonly setup: BehaviorSubject<AuthenticationSetup>;

  abstract setIdentityServer(issuer: string | undefined): void;
  /** The running or last set-up; absent before the first one. */
  abstract finishedSetup(): Promise<boolean> | undefined;
  abstract login(credentials: LoginCredentials): Promise<void>;
  abstract authenticate(): Promise<boolean | undefined>;
  /** False when the user is signed out afterwards. */
  abstract refreshToken(): Promise<boolean>;
  abstract isAuthenticated(): Promise<boolean>;
  /** With one, a sign-in that has run out may still be renewed. */
  abstract hasRefreshToken(): boolean;
  /** Asks first. */
  abstract logout(): Promise<void>;
  abstract logoutWithoutAlert(): void;
  abstract getAuthorizationHeader(): string;
  /** Empty before the first sign-in. */
  abstract getUserName(): string;
}
