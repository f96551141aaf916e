import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';

export interface AssignedTicket extends KEZObject {
  assignee?: KEZObject | undefined;
  /** "kez/Employee" or "kez/Branch". */
  assigneeObjRef?: string | undefined;
}

/** Defects that were found at customers' sites. */
export abstract class DeficiencyTicketsService {
  abstract getDeficiencyTicketById(id: KEZObjectId | undefined): AssignedTicket | undefined;
}
