import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthenticationService } from '../_services/authentication/authentication.service';

/** A browser remembers the pages of the sign-in: its back button shall not lead from the menus to them. */
export const SignInHistoryGuard: CanActivateFn = () => {
  const isFromHistory = inject(Router).currentNavigation()?.trigger === 'popstate';
  return !isFromHistory || !inject(AuthenticationService).authenticationState.value;
};
