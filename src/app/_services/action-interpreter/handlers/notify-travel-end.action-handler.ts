/*
 * Supplies the wizard base class with a travel builder of the arrival type. It is the counterpart
 * of the handler for the start of a travel, which uses the same builder with the departure type.
 * The branches service is injected here because the builder needs it besides the context.
 */
import { Injectable } from '@angular/core';
import { BranchesService } from '../../branches/branches.service';
import { TravelRemoteActionBuilder } from '../../remote-action-builder/builders/travel.remote-action-builder';
import { TravelRemoteActionType } from '../../remote-action-builder/builders/travel.remote-action-type';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class NotifyTravelEndActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly branchesService: BranchesService,
  ) {
    super(context, wizard);
  }

  protected createBuilder() {
    return new TravelRemoteActionBuilder(this.context, this.branchesService, TravelRemoteActionType.ARRIVE);
  }
}
