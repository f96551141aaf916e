/*
 * Lists deficiency tickets with a search field, emits the one that is tapped, and lets open ones
 * be finished by swiping. Everything shown is derived from signals: selectableTickets narrows all
 * tickets to the named ones, those of the job or those of the user, and the filter then splits
 * them into open and finished. Each row carries the ticket itself as its id, which is how tapping
 * and swiping get it back. Finishing is left to FinishTicketService.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { translate } from '@ngx-translate/core';
import type { DataListItem, SlidingOption } from '../../_model/data-list-item';
import { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { DeficiencyTicketsService } from '../../_services/deficiency-ticket/deficiency-tickets.service';
import { EmployeeService } from '../../_services/employee/employee.service';
import { toText } from '../../_util/functions/values';
import { DataListComponent } from '../data-list/data-list.component';
import { FinishTicketService } from './finish-ticket.service';
import { isFinished, selectableTickets, type TicketReference } from './selectable-tickets';

export enum DeficiencyTicketSelectFilter {
  OPEN = 0,
  FINISHED = 1,
}

/**
 * Links the two sides: rows name the option by this key, and slidingOptions holds what it looks
 * like and does.
 */
const FINISH_OPTION = 'finish';

/** The tickets of the current job, or without one those that concern the user, of which the user picks one. */
@Component({
  selector: 'app-deficiency-ticket-select-component',
  template: `<app-data-list
    search
    placeholder="COMPONENTS.DEFICIENCY-TICKET-SELECT.PLACEHOLDER"
    placeholderTranslate
    [items]="rows()"
    [slidingOptions]="slidingOptions()"
    [onClick]="pick"
  />`,
  styles: ':host { display: block; height: 100%; }',
  imports: [DataListComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeficiencyTicketSelectComponent {
  readonly filter = input(DeficiencyTicketSelectFilter.OPEN);
  /** Shows these and no others, unless there is none. */
  readonly prefilteredDeficiencyTicketsDto = input<readonly TicketReference[]>();
  readonly deficiencyTicket = output<DeficiencyTicket>();

  private readonly finishService = inject(FinishTicketService);
  /**
   * With requireSync the source must emit as soon as it is subscribed to, otherwise toSignal
   * throws. In return the signal has a value from the start.
   */
  private readonly parameters = toSignal(inject(AppParameterService).appParameters$, { requireSync: true });
  private readonly state = injectClientState();
  private readonly me = toSignal(inject(EmployeeService).me$, { requireSync: true });
  private readonly allTickets = toSignal(inject(DeficiencyTicketsService).deficiencyTickets$, {
    requireSync: true,
  });

  private readonly finishText = translate('COMPONENT.DEFICIENCY-TICKET-SELECT.DEFICIENCY-TICKET-FINISH');
  /**
   * Computed anew when the parameters or the language change, so the option comes and goes with
   * the parameter. Without it the map is empty, although open rows still name the key.
   */
  protected readonly slidingOptions = computed(() => {
    const options = new Map<string, SlidingOption>();
    if (this.parameters()?.getBooleanParameter('kezmc.deficiencyticket.quickfinish.allow'))
      options.set(FINISH_OPTION, {
        color: 'success',
        icon: 'checkmark-circle-outline',
        text: toText(this.finishText()),
        onClick: (ticket) => this.finish(ticket),
      });
    return options;
  });

  /**
   * A computed of its own, so that other changes of the client state do not select and sort the
   * tickets again as long as the job id is the same object.
   */
  private readonly jobId = computed(() => this.state()?.serviceJobId);
  private readonly tickets = computed(() =>
    selectableTickets(this.allTickets(), {
      only: this.prefilteredDeficiencyTicketsDto(),
      jobId: this.jobId(),
      userId: this.me()?.id,
    }),
  );
  protected readonly rows = computed(() => {
    // Applies to tickets named from outside, too: a finished one among them does not appear under
    // OPEN.
    const isForFinished = this.filter() === DeficiencyTicketSelectFilter.FINISHED;
    return this.tickets()
      .filter((ticket) => isFinished(ticket) === isForFinished)
      .map((ticket): DataListItem => ({
        id: ticket,
        title: ticket.displayLabel,
        subtitle: ticket.secondaryLabel,
        text: ticket.tertiaryLabel,
        leftIcon: 'build',
        startSlidingOptions: isForFinished ? [] : [FINISH_OPTION],
      }));
  });

  /**
   * An arrow function, since the list receives it as a value and calls it without this component.
   * The list knows ids only as unknown, hence the check.
   */
  protected readonly pick = (ticket: unknown): void => {
    if (ticket instanceof DeficiencyTicket) this.deficiencyTicket.emit(ticket);
  };

  private async finish(ticket: unknown): Promise<void> {
    if (!(ticket instanceof DeficiencyTicket)) return;
    const asksFirst = this.parameters()?.getBooleanParameter(
      'kezmc.deficiencyticket.quickfinish.needsconfirmation',
      true,
    );
    // Ends at different points: with a question as soon as that is shown, without one when
    // finishing is done.
    await (asksFirst ? this.finishService.ask(ticket) : this.finishService.finish(ticket));
  }
}
