/*
 * Starts sending the waiting remote actions and, without waiting for that, calls the logout, so
 * both run side by side. A failure of the sending is only logged and does not stop the logout,
 * while a failure of the logout itself reaches the caller.
 */
import { Injectable } from '@angular/core';
import { AuthenticationService } from '../../authentication/authentication.service';
import { LoggingService } from '../../logging/logging.service';
import { RemoteActionService } from '../../remote-action/remote-action.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class LogoutActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly authenticationService: AuthenticationService,
    private readonly remoteActionService: RemoteActionService,
  ) {}

  async executeAction(): Promise<void> {
    // While the user is asked: nothing is sent any more after the answer.
    this.remoteActionService
      .transmitBeforeSignOut()
      .catch((error: unknown) =>
        this.logger.warn('LogoutActionHandler', '- could not send all that waits', error),
      );
    await this.authenticationService.logout();
  }
}
