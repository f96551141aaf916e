import { Injectable } from '@angular/core';
import { AuthenticationService } from '../../authentication/authentication.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class LogoutActionHandler implements ActionHandler {
  constructor(private readonly authenticationService: AuthenticationService) {}

  async executeAction(): Promise<void> {
    await this.authenticationService.logout();
  }
}
