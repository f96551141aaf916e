import { Injectable } from '@angular/core';
import {
  DEFICIENCYTICKET_LOCALSTATUS_ATTRIBUTES,
  DeficiencyTicket,
  OWNER_IS_LOCAL,
  PIN_IS_LOCAL,
} from '../../_model/deficiency-ticket';
import type { KEZObject } from '../../_model/kez-object';
import { DbDaoService } from '../data/db-dao.service';
import type { RecordClass } from '../data/record-class';
import { Columns, referenceColumns, referenceFrom } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { LOCALSTATUS_DEFICIENCYTICKET, LocalStatusService } from '../local-status/local-status.service';
import type { DbTarget } from '../persistence/db-target';
import {
  DeficiencyTicketDbTableDefinition,
  LocalDeficiencyTicketDbTableDefinition,
} from './deficiency-ticket-db-table-definitions';
import { DeficiencyTicketsDaoService } from './deficiency-tickets-dao.service';

const REFERENCES = ['reason', 'owner', 'creator', 'assignee', 'pin'] as const;

@Injectable({ providedIn: 'root' })
export class DeficiencyTicketsDbDaoService
  extends DbDaoService<DeficiencyTicket>
  implements DeficiencyTicketsDaoService
{
  readonly recordClass: RecordClass<DeficiencyTicket>;

  constructor(
    tables: RecordTables,
    table: DeficiencyTicketDbTableDefinition,
    localTable: LocalDeficiencyTicketDbTableDefinition,
    localStatus: LocalStatusService,
  ) {
    const overlays = localStatus.open<DeficiencyTicket>(
      LOCALSTATUS_DEFICIENCYTICKET,
      DEFICIENCYTICKET_LOCALSTATUS_ATTRIBUTES,
    );
    super(tables, { table, localTable, labelsOf: 'kez/DeficiencyTicket', overlays });
    this.recordClass = overlays.around(DeficiencyTicket);
  }

  override async create(ticket: DeficiencyTicket, within?: DbTarget): Promise<DeficiencyTicket> {
    await super.create(ticket, within);
    ticket.entityCreatedLocalDeviceId = ticket.id.secondaryId;
    return ticket;
  }

  /** The tickets of this device stay until the server has taken them over. */
  override replace<R>(store: () => Promise<R>): Promise<R> {
    return this.serverTable.replace(store);
  }

  override async reset(): Promise<void> {
    await this.clearLocalRecords();
  }

  override toColumns(ticket: DeficiencyTicket): Columns {
    return {
      // A column holds the row id of an object of this device, which may also be the id of one of the server.
      databag: JSON.stringify({
        ...ticket.databag,
        [OWNER_IS_LOCAL]: isLocal(ticket.owner) || undefined,
        [PIN_IS_LOCAL]: isLocal(ticket.pin) || undefined,
      }),
      extcode: ticket.extCode,
      casenumber: ticket.caseNumber,
      casenumberwithprefix: ticket.caseNumberWithPrefix,
      alertcount: ticket.alertCount,
      exttype: ticket.extType,
      info: ticket.info,
      ...referenceColumns('reason', ticket.reason),
      ...referenceColumns('owner', ticket.owner),
      ownerobjref: ticket.ownerObjRef,
      entitycreatedtstamp: ticket.entityCreatedTstamp,
      entitycreateduser: ticket.entityCreatedUser,
      entitycreateddevicetoken: ticket.entityCreatedDeviceToken,
      entitycreatedlocaldeviceid: ticket.entityCreatedLocalDeviceId,
      title: ticket.title,
      description: ticket.description,
      ...referenceColumns('creator', ticket.creator),
      ...referenceColumns('assignee', ticket.assignee),
      assigneeobjref: ticket.assigneeObjRef,
      ...referenceColumns('pin', ticket.pin),
      completiondate: ticket.completionDate,
      latestcompletiondate: ticket.latestCompletionDate,
      status: ticket.status,
      external: ticket.external,
      priority: ticket.priority,
    };
  }

  override fromColumns(columns: Columns) {
    return {
      ...Object.fromEntries(REFERENCES.map((name) => [name, referenceFrom(columns, name)])),
      casenumber: Number(columns['casenumber'] ?? 0),
      alertcount: Number(columns['alertcount'] ?? 0),
      external: columns['external'] === 1,
    };
  }
}

function isLocal(reference: KEZObject | undefined): boolean {
  return !!reference?.isLocal() && reference.id.secondaryId !== undefined;
}
