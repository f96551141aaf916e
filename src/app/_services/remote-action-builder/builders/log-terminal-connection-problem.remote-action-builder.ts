/*
 * Builds a cachable report with the tour, the terminal and its error, and keeps it out of the day
 * protocol.
 */
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';

/** Tells support that the payment terminal of a tour cannot be reached. */
export class LogTerminalConnectionProblemRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    tourkezid: number | undefined,
    terminalId: unknown,
    terminalError: unknown,
  ) {
    // The terminal's id and error are of unknown type and are passed on as they come.
    super(context, {
      endpoint: 'logterminalconnectionproblem',
      data: { tourkezid, terminal_id: terminalId, terminal_error: terminalError },
      cachable: true,
      fifo: false,
      hideInDayProtocol: true,
    });
  }
}
