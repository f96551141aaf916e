import type { DeficiencyTicket } from '../../_model/deficiency-ticket';
import { DataDaoService } from '../data/data-dao.service';
import type { DbTarget } from '../persistence/db-target';

export abstract class DeficiencyTicketsDaoService extends DataDaoService<DeficiencyTicket[]> {
  /** Stores a new ticket of this device and gives it its ids. */
  abstract create(ticket: DeficiencyTicket, within?: DbTarget): Promise<DeficiencyTicket>;
  abstract deleteLocal(tickets: readonly DeficiencyTicket[], within?: DbTarget): Promise<void>;
}
