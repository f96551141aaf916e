/*
 * Reports a ticket as finished straight from a list. The question shown by ask leads to finish
 * when the user confirms; finish can also be called directly. It runs report under the loading
 * indicator, and report sends a remote action built from the ticket. A failed report ends in a
 * warning for the user and not in a rejection for the caller.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { AlertService } from '../../_services/alert/alert.service';
import { DeficiencyTicketsService } from '../../_services/deficiency-ticket/deficiency-tickets.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { underIndicator } from '../../_services/loading/under-indicator';
import { FinishDeficiencyRemoteActionBuilder } from '../../_services/remote-action-builder/builders/finish-deficiency.remote-action-builder';
import { RemoteActionBuilderContext } from '../../_services/remote-action-builder/remote-action-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { loadedText } from '../../_services/texts/texts';

const TEXTS = 'COMPONENT.DEFICIENCY-TICKET-SELECT.DEFICIENCY-TICKET-FINISH';

/** Finishes a ticket without opening it. */
@Injectable({ providedIn: 'root' })
export class FinishTicketService {
  /** Ends when the report is queued, or its failure shown. */
  readonly finish: (ticket: DeficiencyTicket) => Promise<void>;

  constructor(
    private readonly context: RemoteActionBuilderContext,
    private readonly sender: RemoteActionSender,
    private readonly ticketsService: DeficiencyTicketsService,
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
    loadingService: LoadingService,
    private readonly translate: TranslateService,
  ) {
    // The catch sits inside the wrapped function, so what runs under the indicator includes
    // loading the text and showing the warning.
    this.finish = underIndicator(loadingService, (ticket) =>
      this.report(ticket).catch(async (error: unknown) =>
        this.errorService.showWarningAlert(
          await loadedText(translate, 'COMPONENT.DEFICIENCY-TICKET-SELECTDEFICIENCY-TICKET-ERROR'),
          error,
        ),
      ),
    );
  }

  /** Ends when the question is shown. */
  async ask(ticket: DeficiencyTicket): Promise<void> {
    // The texts are awaited one after the other before the alert is called, so it opens with all
    // of them in place.
    await this.alertService.show({
      title: await loadedText(this.translate, TEXTS),
      message: await loadedText(this.translate, `${TEXTS}-MESSAGE`, { label: ticket.displayLabel }),
      confirm: await loadedText(this.translate, `${TEXTS}-CONFIRM`),
      // Nobody waits for this promise; finish deals with a failed report itself.
      onConfirm: () => void this.finish(ticket),
      confirmCssClass: 'danger',
    });
  }

  /**
   * Looks the ticket up again by its id when sending, and falls back to the one that was asked
   * about if the service no longer has it.
   */
  private async report(asked: DeficiencyTicket): Promise<void> {
    // The back end may have taken it over while the question was open.
    const ticket = this.ticketsService.getDeficiencyTicketById(asked.id) ?? asked;
    await this.sender.send(
      new FinishDeficiencyRemoteActionBuilder(this.context, ticket, this.ticketsService),
    );
  }
}
