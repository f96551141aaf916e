import { DEFICIENCYTICKET_STATUS, type DeficiencyTicket } from '../../_model/deficiency-ticket';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { sortedByText } from '../../_util/functions/sorted-by-text';

/** How a ticket is named in an address. */
export interface TicketReference {
  id: KEZObjectId;
}

export interface TicketFilter {
  /** Shows these and no others, in this order. */
  only: readonly TicketReference[] | undefined;
  /** Else those of the job where the user is. */
  jobId: KEZObjectId | undefined;
  /** Else those that concern the user. */
  userId: KEZObjectId | undefined;
}

export function selectableTickets(
  tickets: readonly DeficiencyTicket[],
  { only, jobId, userId }: TicketFilter,
): DeficiencyTicket[] {
  if (only?.length) return only.flatMap(({ id }) => tickets.find((ticket) => isSame(ticket, id)) ?? []);
  const selectable = tickets.filter(({ owner, assignee, creator }) =>
    jobId ? isSame(owner, jobId) : isSame(assignee, userId) || isSame(creator, userId),
  );
  return sortedByText(selectable, ({ displayLabel }) => displayLabel);
}

const FINISHED: number = DEFICIENCYTICKET_STATUS.STATUS_FINISHED;

export function isFinished({ status = 0 }: DeficiencyTicket): boolean {
  return status >= FINISHED;
}

function isSame(object: KEZObject | undefined, id: KEZObjectId | undefined): boolean {
  return !!object && !!id && KEZObject.equals(object.id, id);
}
