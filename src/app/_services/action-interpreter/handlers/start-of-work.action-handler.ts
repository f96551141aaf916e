/*
 * Lets the user report the start of work. Unlike the handlers built on WizardActionHandler, it
 * registers the builder with the builder service itself and then opens the remote action page.
 */
import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { WorkingTimeRemoteActionBuilder } from '../../remote-action-builder/builders/working-time.remote-action-builder';
import { WorkingTimeRemoteActionType } from '../../remote-action-builder/builders/working-time.remote-action-type';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionBuilderService } from '../../remote-action-builder/remote-action-builder.service';
import type { ActionHandler } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class StartOfWorkActionHandler implements ActionHandler {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly builderService: RemoteActionBuilderService,
    private readonly navigation: NavController,
  ) {}

  async executeAction(): Promise<void> {
    // The build has to be registered before the navigation, so that it is already in place when
    // the page opens.
    this.builderService.newBuild(
      new WorkingTimeRemoteActionBuilder(this.context, WorkingTimeRemoteActionType.START_OF_WORK),
    );
    await this.navigation.navigateForward('/feature/remote-action');
  }
}
