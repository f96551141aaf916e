import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';

export interface AssignedTicket extends KEZObject {
  assignee?: KEZObject | undefined;
  /** "kez/Employee" or "kez/Branch". */
  assigneeObjRef?: string | undefined;
  /** The device that created the ticket, and the ticket's id there. */
  entityCreatedDeviceToken?: string | undefined;
  entityCreatedLocalDeviceId?: number | undefined;
}

/** Defects that were found at customers' sites. */
export abstract class DeficiencyTicketsService {
  abstract getDeficiencyTicketById(id: KEZObjectId | undefined): AssignedTicket | undefined;
}
