import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import type { GenericRemoteActionBuilder } from './generic-remote-action-builder';
import { RemoteActionBuilderService } from './remote-action-builder.service';

/** Lets the user go through the screens of a request, and send it. */
@Injectable({ providedIn: 'root' })
export class RemoteActionWizard {
  constructor(
    private readonly builderService: RemoteActionBuilderService,
    private readonly navigation: NavController,
  ) {}

  /**
   * Ends when the wizard is open.
   * @param customBackUrl where the user comes out after sending, if not where they are now
   */
  async open(builder: GenericRemoteActionBuilder, customBackUrl?: string): Promise<void> {
    this.builderService.newBuild(builder);
    const queryParams = customBackUrl ? { customBackUrl } : undefined;
    await this.navigation.navigateForward('/feature/remote-action', { queryParams });
  }
}
