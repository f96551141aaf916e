/*
 * Queues the report that a ticket is finished and updates the ticket on the device at the same
 * time. The request names the ticket by both its primary and its secondary id, and a GPS step adds
 * the position.
 */
import { DEFICIENCYTICKET_STATUS, type DeficiencyTicket } from '../../../_model/deficiency-ticket';
import type { DeficiencyTicketsService } from '../../deficiency-ticket/deficiency-tickets.service';
import type { RemoteActionBuilderContext } from '../remote-action-builder-context';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

/** Reports that a ticket is dealt with, and marks it so on this device. */
export class FinishDeficiencyRemoteActionBuilder extends ServiceRemoteActionBuilder {
  constructor(
    context: RemoteActionBuilderContext,
    ticket: DeficiencyTicket,
    deficiencyTicketsService: DeficiencyTicketsService,
  ) {
    super(
      context,
      {
        endpoint: 'finishdeficiencyticket',
        data: { dtid: ticket.id.kezId, sdtid: ticket.id.secondaryId },
        cachable: true,
        fifo: true,
        shortLabel: 'FINISH-DEFICIENCYTICKET-REMOTEACTION.RA.LABEL.SHORT',
        shortLabelTranslate: true,
        longLabel: ticket.displayLabel,
        longLabelTranslate: false,
      },
      [new GpsRemoteActionBuilderServiceStep(context)],
      async (_data, _action, within) => {
        // Works on a copy, so that the status field of the caller's ticket object stays as it was.
        const finished = ticket.copy();
        finished.status = DEFICIENCYTICKET_STATUS.STATUS_FINISHED;
        // The status is held twice, as a field and in the databag; both must be set or they would
        // contradict each other.
        finished.setValueInDatabag('status', finished.status);
        // Uses the caller's database target, so that the ticket is written along with whatever
        // else goes there.
        await deficiencyTicketsService.updateDeficiencyTicket(finished, within);
      },
    );
  }
}
