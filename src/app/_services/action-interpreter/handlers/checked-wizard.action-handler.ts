import { Injectable } from '@angular/core';
import type { RequiredUserActionLevel } from '../../../_model/required-user-action';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import { RequiredUserActionValidatorService } from '../../user-action-validator/required-user-action-validator.service';
import type { ActionParams } from '../action-handler';
import { WizardActionHandler } from './wizard.action-handler';

/** Base of the wizards that open only when the user has done what the server asks for. */
@Injectable()
export abstract class CheckedWizardActionHandler extends WizardActionHandler {
  constructor(
    context: PageBuilderContext,
    wizard: RemoteActionWizard,
    private readonly validator: RequiredUserActionValidatorService,
  ) {
    super(context, wizard);
  }

  override async executeAction(params?: ActionParams): Promise<void> {
    for (const level of this.levels()) if (!(await this.validator.triggerLevel(level))) return;
    await super.executeAction(params);
  }

  /** What the action ends, from the least to the greatest. Each is asked for after the user's answer to the one before. */
  protected abstract levels(): Iterable<RequiredUserActionLevel>;

  protected get state() {
    return this.context.clientStateService.theState.value;
  }
}
