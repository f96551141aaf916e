import { Injectable } from '@angular/core';
import type { GenericRemoteActionBuilder } from '../../remote-action-builder/generic-remote-action-builder';
import { PageBuilderContext } from '../../remote-action-builder/page-builder-context';
import { RemoteActionWizard } from '../../remote-action-builder/remote-action-wizard';
import type { ActionHandler, ActionParams } from '../action-handler';

/** Base of the actions by which users report what they do: each opens the wizard of one request. */
@Injectable()
export abstract class WizardActionHandler implements ActionHandler {
  constructor(
    protected readonly context: PageBuilderContext,
    private readonly wizard: RemoteActionWizard,
  ) {}

  async executeAction(params?: ActionParams): Promise<void> {
    const builder = this.createBuilder(params);
    if (builder) await this.wizard.open(builder);
  }

  /** Nothing when there is nothing to report. */
  protected abstract createBuilder(params: ActionParams): GenericRemoteActionBuilder | undefined;
}
