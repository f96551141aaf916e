/*
 * Lets the user report a change of work type. The action's parameters may name the new type and
 * may say that the current one ends; createBuilder turns both into a builder, which the inherited
 * executeAction opens in the wizard.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { WorkTypeRemoteActionBuilder } from '../../remote-action-builder/builders/work-type.remote-action-builder';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { WorktypesService } from '../../worktypes/worktypes.service';
import type { ActionParams } from '../action-handler';
import { WizardActionHandler } from './wizard.action-handler';

@Injectable({ providedIn: 'root' })
export class WorkTypeChangeActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly worktypesService: WorktypesService,
    private readonly translate: TranslateService,
  ) {
    super(context, wizard);
  }

  /** Without a type of work on this device the user picks one. */
  protected createBuilder(params: ActionParams) {
    this.context.logger.log('WorkTypeChangeActionHandler', 'start wtc with params', params);
    const { worktypesService, translate } = this;
    // The id may arrive as text: a wtid of "12" is looked up as kezId 12. Without one the lookup
    // is skipped.
    const worktype = params?.['wtid']
      ? worktypesService.getWorktypeById({ kezId: Number(params['wtid']), objRef: 'kez/WorkType' })
      : undefined;
    // Servers leave the flag out to say no: even the text "false" sets it.
    const endsCurrent = Boolean(params?.['endcurrentworktype']);
    // A builder is returned even if the work type is undefined, so the wizard opens in each case.
    return new WorkTypeRemoteActionBuilder(
      this.context,
      { worktypesService, translate },
      worktype,
      endsCurrent,
    );
  }
}
