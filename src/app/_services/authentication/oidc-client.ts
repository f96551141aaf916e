import { HttpClient } from '@angular/common/http';
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import {
  AuthConfig,
  OAuthLogger,
  OAuthService,
  OAuthStorage,
  provideOAuthClient,
  ValidationHandler,
  ValidationParams,
} from 'angular-oauth2-oidc';
import { Http } from '../../_platform/http/http';
import { LoggingService } from '../logging/logging.service';
import { OidcHttpHandler } from './oidc-http-handler';

/** Checks against the issuer's published keys. Its cryptography is large, so it is loaded when it is needed. */
class JwksValidation extends ValidationHandler {
  async validateSignature(params: ValidationParams): Promise<unknown> {
    return (await this.load()).validateSignature(params);
  }

  async validateAtHash(params: ValidationParams): Promise<boolean> {
    return (await this.load()).validateAtHash(params);
  }

  private async load(): Promise<ValidationHandler> {
    const { JwksValidationHandler } = await import('angular-oauth2-oidc-jwks');
    return new JwksValidationHandler();
  }
}

/** Logs the client's messages without their values, which hold token responses. */
function messagesOnly(logger: LoggingService): OAuthLogger {
  const ignore = () => {};
  const warn = (message: unknown) => logger.warn('OauthAuthenticationService', '- client:', String(message));
  return { debug: ignore, info: ignore, log: ignore, warn, error: warn };
}

/** Kept apart from its service, so that the client stays out of the app's first download. */
export function createOidcClient(
  injector: EnvironmentInjector,
  http: Http,
  storage: OAuthStorage,
  logger: LoggingService,
  config: AuthConfig,
): OAuthService {
  const providers = [
    // Known from the start: the client reads the stored tokens at once.
    { provide: AuthConfig, useValue: config },
    provideOAuthClient(undefined, JwksValidation),
    { provide: HttpClient, useValue: new HttpClient(new OidcHttpHandler(http)) },
    { provide: OAuthStorage, useValue: storage },
    { provide: OAuthLogger, useValue: messagesOnly(logger) },
  ];
  return createEnvironmentInjector(providers, injector).get(OAuthService);
}
