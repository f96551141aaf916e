/*
 * Supplies the wizard base class with a travel builder of the departure type. Unlike the arrival
 * handler, it reads the action's parameters, since one of them decides whether the builder is told
 * to allow a GP target.
 */
import { Injectable } from '@angular/core';
import { BranchesService } from '../../branches/branches.service';
import { TravelRemoteActionBuilder } from '../../remote-action-builder/builders/travel.remote-action-builder';
import { TravelRemoteActionType } from '../../remote-action-builder/builders/travel.remote-action-type';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import type { ActionParams } from '../action-handler';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class NotifyTravelStartActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly branchesService: BranchesService,
  ) {
    super(context, wizard);
  }

  /**
   * Parameters may be absent altogether; the flag is then false, as it is for every value other
   * than the boolean true.
   */
  protected createBuilder(params: ActionParams) {
    // The text "true" does not count.
    const allowGPTarget = params?.['allowGPTarget'] === true;
    const { DEPART } = TravelRemoteActionType;
    return new TravelRemoteActionBuilder(this.context, this.branchesService, DEPART, allowGPTarget);
  }
}
