/*
 * Reports a payment terminal's connection problem to the back end without asking the user
 * anything. The terminal's id and error come from the action's parameters, the tour from the
 * client state, and a builder made of both goes to the sender.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { LogTerminalConnectionProblemRemoteActionBuilder } from '../../remote-action-builder/builders/log-terminal-connection-problem.remote-action-builder';
import { RemoteActionBuilderContext } from '../../remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../../remote-action-builder/remote-action-sender';
import { ActionHandler, ActionParams } from '../action-handler';

@Injectable({ providedIn: 'root' })
export class LogTerminalConnectionProblemActionHandler implements ActionHandler {
  constructor(
    private readonly clientState: ClientStateService,
    private readonly context: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
  ) {}

  async executeAction(params: ActionParams): Promise<void> {
    const tourId = this.clientState.theState.value?.tourId;
    // A report belongs to a tour, so without a current tour, or without parameters, nothing is
    // sent and no error is raised.
    if (!params || !tourId) return;
    const { terminalId, terminalError } = params;
    await this.sender.send(
      new LogTerminalConnectionProblemRemoteActionBuilder(
        this.context,
        tourId.kezId,
        terminalId,
        terminalError,
      ),
    );
  }
}
