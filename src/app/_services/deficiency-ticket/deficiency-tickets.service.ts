import type { BehaviorSubject } from 'rxjs';
import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { DbTarget } from '../persistence/db-target';

/** The tickets of the current jobs, also those created on this device. */
export abstract class DeficiencyTicketsService {
  /** Those of the server before those of this device. */
  abstract readonly deficiencyTickets$: BehaviorSubject<DeficiencyTicket[]>;
  /** One part of the id must match; it may be a text, as a form gives it. */
  abstract getDeficiencyTicketById(id: KEZObjectId | null | undefined): DeficiencyTicket | undefined;
  abstract getDeficiencyTicketByPinId(pinId: KEZObjectId | null | undefined): DeficiencyTicket[];
  /**
   * Stores a new ticket and gives it its ids. Gives nothing when it could not be stored; part of a transaction, it
   * rejects then.
   */
  abstract createDeficiencyTicket(
    ticket: DeficiencyTicket,
    within?: DbTarget,
  ): Promise<DeficiencyTicket | undefined>;
  /** Saves a ticket of the list that was changed on this device. */
  abstract updateDeficiencyTicket(ticket: DeficiencyTicket, within?: DbTarget): Promise<void>;
}
