/*
 * Logs the request and makes the tab bar page the new navigation root, so no earlier page is left
 * to go back to. The action does not wait for the navigation.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { LoggingService } from '../../logging/logging.service';
import { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class HomeActionHandler implements ActionHandler {
  constructor(
    private readonly logger: LoggingService,
    private readonly navigation: NavController,
  ) {}

  async executeAction(): Promise<void> {
    this.logger.log('HomeActionHandler', 'Home action triggered');
    void this.navigation.navigateRoot('/tabbar');
  }
}
