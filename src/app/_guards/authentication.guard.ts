import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { AuthenticationService } from '../_services/authentication/authentication.service';
import { LoggingService } from '../_services/logging/logging.service';
import { errorSummary } from '../_util/functions/error-details';

const NAME = 'AuthenticationGuard';

/** Admits signed-in users and sends everybody else to the login page. */
export const AuthenticationGuard: CanActivateFn = async () => {
  const authentication = inject(AuthenticationService);
  const navigation = inject(NavController);
  const logger = inject(LoggingService);

  const admitted = await authentication.isAuthenticated().catch((error: unknown) => {
    // The set-up of the sign-in failed, which signs nobody out: a stored sign-in goes on working offline.
    logger.warn(NAME, '- the sign-in is not set up:', errorSummary(error));
    return authentication.authenticationState.value;
  });
  if (admitted) return true;
  logger.log(NAME, '- User not authenticated - redirect to login');
  // Not awaited: it can only begin when this navigation has been refused.
  void navigation.navigateRoot('/login');
  return false;
};
