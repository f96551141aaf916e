import { format } from 'date-fns';
import { isDefinedAndNotNull } from '../_util/functions/values';
import { isTrue } from './databag-properties';
import type { Databag, KEZObject } from './kez-object';
import { KEZRecord, objectId, ServerRecordOf } from './kez-record';
import { LABEL_ONLY, LabelFormatSettings } from './label-format-settings';
import { applyLocalStatus, LocalStatus } from './local-status';
import { reference } from './reference';

/** From `STATUS_FINISHED` up a ticket counts as finished. */
export enum DEFICIENCYTICKET_STATUS {
  STATUS_OPEN = 10,
  STATUS_IN_PROGRESS = 20,
  STATUS_IN_REVIEW = 30,
  STATUS_FINISHED = 40,
}

export enum DEFICIENCYTICKET_DEFAULT_PRIORITIES {
  PRIORITY_LOW = 10,
  PRIORITY_MEDIUM = 20,
  PRIORITY_HIGH = 30,
}

export enum DEFICIENCYTICKET_CODES {
  NOTE = 'NOTE',
  TASK = 'TASK',
  COMPLAINT = 'COMPLAINT',
  DEFECT = 'DEFECT',
}

export enum DEFICIENCYTICKET_EXTTYPES {
  /** Created on a device. */
  DFY = 'KEZ-DFY',
}

/** What the device knows better than the next download: nothing so far. */
export const DEFICIENCYTICKET_LOCALSTATUS_ATTRIBUTES: readonly string[] = [];

const STATUS_KEYS: ReadonlyMap<number | undefined, string> = new Map([
  [DEFICIENCYTICKET_STATUS.STATUS_OPEN, 'OBJECT.DEFICIENCYTICKET.STATUS.OPEN'],
  [DEFICIENCYTICKET_STATUS.STATUS_IN_PROGRESS, 'OBJECT.DEFICIENCYTICKET.STATUS.IN-PROGRESS'],
  [DEFICIENCYTICKET_STATUS.STATUS_IN_REVIEW, 'OBJECT.DEFICIENCYTICKET.STATUS.IN-REVIEW'],
  [DEFICIENCYTICKET_STATUS.STATUS_FINISHED, 'OBJECT.DEFICIENCYTICKET.STATUS.FINISHED'],
]);

const PRIORITY_KEYS: ReadonlyMap<number | undefined, string> = new Map([
  [DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_LOW, 'OBJECT.DEFICIENCYTICKET.PRIORITY.LOW'],
  [DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_MEDIUM, 'OBJECT.DEFICIENCYTICKET.PRIORITY.MEDIUM'],
  [DEFICIENCYTICKET_DEFAULT_PRIORITIES.PRIORITY_HIGH, 'OBJECT.DEFICIENCYTICKET.PRIORITY.HIGH'],
]);

/** Members of the data bag: the ticket's job or pin was created on this device and has only a row id. */
export const OWNER_IS_LOCAL = 'ownerislocal';
export const PIN_IS_LOCAL = 'pinislocal';

export type DeficiencyTicketDto = ServerRecordOf<DeficiencyTicket>;

/** A matter that has to be followed up for a job: a note, a task, a complaint or a defect. */
export class DeficiencyTicket extends KEZRecord {
  /** See `DEFICIENCYTICKET_CODES`. */
  extCode?: string;
  caseNumber?: number;
  /** As shown to users. */
  caseNumberWithPrefix?: string;
  alertCount?: number;
  extType?: string;
  info?: string;
  reason?: KEZObject;
  owner?: KEZObject;
  ownerObjRef?: string;
  entityCreatedTstamp?: number;
  entityCreatedUser?: string;
  /** The device that created the ticket, and the ticket's row id there: both copies of a ticket have them. */
  entityCreatedDeviceToken?: number | string;
  entityCreatedLocalDeviceId?: number;
  title?: string;
  description?: string;
  completionDate?: number;
  latestCompletionDate?: number;
  /** See `DEFICIENCYTICKET_STATUS`. */
  status?: number;
  /** Assigned to a branch instead of an employee. */
  external?: boolean;
  creator?: KEZObject;
  /** "kez/Employee" or "kez/Branch". */
  assigneeObjRef?: string;
  assignee?: KEZObject;
  /** The point on a plan where the matter is. */
  pin?: KEZObject;
  /** See `DEFICIENCYTICKET_DEFAULT_PRIORITIES`. */
  priority?: number;

  private constructor(dto: DeficiencyTicketDto, databag: Databag, labels: LabelFormatSettings) {
    super(objectId(dto, 'kez/DeficiencyTicket'), dto.title, labels);
    this.extCode = dto.extcode;
    this.caseNumber = dto.casenumber;
    this.caseNumberWithPrefix = dto.casenumberwithprefix;
    this.alertCount = dto.alertcount;
    this.extType = dto.exttype;
    this.info = dto.info;
    this.reason = reference(dto.reason, 'kez/Reason');
    this.owner = reference(dto.owner, dto.ownerobjref ?? '');
    if (databag[OWNER_IS_LOCAL]) makeLocal(this.owner);
    this.ownerObjRef = dto.ownerobjref;
    this.entityCreatedTstamp = dto.entitycreatedtstamp;
    this.entityCreatedUser = dto.entitycreateduser;
    this.entityCreatedDeviceToken = dto.entitycreateddevicetoken;
    this.entityCreatedLocalDeviceId = dto.entitycreatedlocaldeviceid ?? this.id.secondaryId;
    this.title = dto.title;
    this.description = dto.description;
    this.completionDate = dto.completiondate;
    this.latestCompletionDate = dto.latestcompletiondate;
    this.status = dto.status;
    this.external = isTrue(dto.external);
    this.creator = reference(dto.creator, 'kez/Employee');
    this.assigneeObjRef = dto.assigneeobjref;
    this.assignee = reference(dto.assignee, dto.assigneeobjref ?? '');
    this.pin = reference(dto.pin, 'kez/Pin');
    if (databag[PIN_IS_LOCAL]) makeLocal(this.pin);
    this.priority = dto.priority;
  }

  static fromDto(
    dto: DeficiencyTicketDto,
    localStatus?: LocalStatus,
    databag: Databag = dto,
    labels: LabelFormatSettings = LABEL_ONLY,
  ): DeficiencyTicket {
    const ticket = new DeficiencyTicket(dto, databag, labels).withDatabag(databag);
    return applyLocalStatus(ticket, DEFICIENCYTICKET_LOCALSTATUS_ATTRIBUTES, localStatus);
  }

  /** The server's label may say more than the title, which is this object's own. */
  override getValueFromObject(key: string): unknown {
    return (key === 'label' && this.databag?.['label']) || super.getValueFromObject(key);
  }

  get completionDateStr(): string | undefined {
    return day(this.completionDate);
  }

  get latestCompletionDateStr(): string | undefined {
    return day(this.latestCompletionDate);
  }

  get translatekeyStatus(): string | undefined {
    return STATUS_KEYS.get(this.status);
  }

  get translatekeyExtCode(): string | undefined {
    return this.extCode && this.extCode in DEFICIENCYTICKET_CODES
      ? `OBJECT.DEFICIENCYTICKET.EXTCODE.${this.extCode}`
      : undefined;
  }

  get translatekeyPriority(): string | undefined {
    return PRIORITY_KEYS.get(this.priority);
  }

  get translatekeyExternal(): string {
    return `COMPONENT.DEFICIENCY-TICKET-DETAIL.${this.external ? 'EXTERNAL' : 'INTERNAL'}`;
  }
}

/** A reference that was read back has the row id in place of the server's. */
function makeLocal(reference: KEZObject | undefined): void {
  if (reference) reference.id = { secondaryId: reference.id.kezId, objRef: reference.id.objRef };
}

function day(time: number | undefined): string | undefined {
  return isDefinedAndNotNull(time) ? format(time, 'dd.MM.yyyy') : undefined;
}
