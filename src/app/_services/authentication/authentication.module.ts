/*
 * Binds the abstract `AuthenticationService` to the `OauthAuthenticationService` that already
 * exists, so both tokens give the same instance.
 */
import { NgModule } from '@angular/core';
import { AuthenticationService } from './authentication.service';
import { OauthAuthenticationService } from './oauth-authentication.service';

@NgModule({
  providers: [{ provide: AuthenticationService, useExisting: OauthAuthenticationService }],
})
export class AuthenticationModule {}
