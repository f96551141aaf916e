/*
 * Turns the answers of a form into a deficiency ticket on the device. The parameters of the form's
 * element tell which field holds which value, and the reader built from them serves both ways
 * through the code. When the form names a ticket by either of its ids, a copy of that ticket takes
 * over what the form asks; otherwise a new ticket is built for the job and its local id goes back
 * to the caller. Both ways store with the submission's transaction. A job or ticket that the
 * device lacks ends in an error.
 */
import { Injectable } from '@angular/core';
import { isMatch, parse } from 'date-fns';
import {
  DEFICIENCYTICKET_EXTTYPES,
  DEFICIENCYTICKET_STATUS,
  DeficiencyTicket,
  DeficiencyTicketDto,
} from '../../_model/deficiency-ticket';
import { KEZObject } from '../../_model/kez-object';
import { ReferenceDto, referenceTo } from '../../_model/reference';
import type { Servicejob } from '../../_model/servicejob';
import { isUndefinedOrNull, toText } from '../../_util/functions/values';
import type { XmlElement } from '../../_util/functions/xml-element';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { AppService } from '../app/app.service';
import { BranchesService } from '../branches/branches.service';
import { CredentialsService } from '../credentials/credentials.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { EmployeeService } from '../employee/employee.service';
import { LoggingService } from '../logging/logging.service';
import { findPin, PinsService } from '../pins/pins.service';
import type { RemoteActionDataValue } from '../../_model/remote-action-data-value';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { PostProcessor, Submission } from './post-processor';

const NAME = 'DeficiencyPostProcessor';
const DAY = 'dd.MM.yyyy';

/** The parameters of the form's element. Each names the field that has its value. */
type Parameter =
  | 'deficiencycode'
  | 'title'
  | 'description'
  | 'completiondate'
  | 'latestcompletiondate'
  | 'isexternal'
  | 'empassigneeid'
  | 'branchassigneeid'
  | 'status'
  | 'priority'
  | 'deficiencyid'
  | 'deficiencylocalid';

/** Gives nothing for what the form does not ask. A field that was left empty has the empty text. */
type Read = (parameter: Parameter) => unknown;

/** Creates or changes a deficiency ticket of a job, so that it shows before the server has it. */
@Injectable({ providedIn: 'root' })
export class DeficiencyPostProcessor implements PostProcessor {
  readonly name = 'deficiency';

  constructor(
    private readonly logger: LoggingService,
    private readonly tickets: DeficiencyTicketsService,
    private readonly servicejobs: ServicejobsService,
    private readonly employees: EmployeeService,
    private readonly branches: BranchesService,
    private readonly pins: PinsService,
    private readonly app: AppService,
    private readonly credentials: CredentialsService,
    private readonly appParameters: AppParameterService,
  ) {}

  async postProcess(submission: Submission, element?: XmlElement): Promise<RemoteActionDataValue[]> {
    const { formData, object, within } = submission;
    // GeneralPostProcessorService also calls processors by field name, without an element. There
    // would be no parameters to read then, so nothing happens.
    if (!element) return [];
    if (object.id.objRef !== 'kez/ServiceJob') {
      this.logger.warn(NAME, '- tickets belong to jobs, not to', object.id.objRef);
      return [];
    }
    const read = valuesOf(element, formData);
    // Decided before the job is looked up, so changing a ticket does not need its job on the
    // device.
    if (!isUndefinedOrNull(read('deficiencyid')) || !isUndefinedOrNull(read('deficiencylocalid'))) {
      await this.tickets.updateDeficiencyTicket(this.changedTicket(read), within);
      return [];
    }
    const ticket = await this.newTicket(read, formData, this.findJob(object));
    await this.tickets.createDeficiencyTicket(ticket, within);
    return [{ key: 'entitycreatedlocaldeviceid', value: ticket.id.secondaryId }];
  }

  /**
   * The error is not caught in postProcess or in GeneralPostProcessorService, so the steps that
   * would follow do not run.
   */
  private findJob({ id }: KEZObject): Servicejob {
    const job = this.servicejobs.getServiceJobById(id);
    if (!job) throw new Error(`The job ${id.kezId ?? id.secondaryId} of the ticket is not on the device`);
    return job;
  }

  private async newTicket(
    read: Read,
    formData: Submission['formData'],
    job: Servicejob,
  ): Promise<DeficiencyTicket> {
    const me = this.employees.me$.value;
    // The same answer sets the external flag below, so the flag and the kind of assignee agree in
    // a new ticket.
    const assigneeobjref = read('isexternal') ? 'kez/Branch' : 'kez/Employee';
    const title = textOf(read('title'));
    // A new ticket starts as open whatever the form says about the status; that parameter is read
    // only for a change.
    const record: DeficiencyTicketDto = {
      ownerobjref: 'kez/ServiceJob',
      extcode: textOf(read('deficiencycode')),
      exttype: DEFICIENCYTICKET_EXTTYPES.DFY,
      owner: { id: job.getKezId(), label: job.label },
      label: title,
      title,
      description: textOf(read('description')),
      entitycreatedtstamp: Date.now(),
      entitycreateddevicetoken: Number(await this.app.getTokenId()),
      entitycreateduser: this.credentials.credentials$.value?.username,
      status: DEFICIENCYTICKET_STATUS.STATUS_OPEN,
      priority: numberOf(read('priority')),
      completiondate: dayOf(read('completiondate')),
      latestcompletiondate: dayOf(read('latestcompletiondate')),
      external: Boolean(read('isexternal')),
      assigneeobjref,
      assignee: {
        id: numberOf(read(ID_OF[assigneeobjref])),
        label: this.findAssignee(read, assigneeobjref)?.label,
      },
      creator: { id: me?.id.kezId, label: me?.label },
    };
    const labels = this.appParameters.getFormatLabelForObject('kez/DeficiencyTicket');
    const ticket = DeficiencyTicket.fromDto(record, undefined, record, labels);
    ticket.owner = referenceTo(job);
    ticket.pin = findPin(this.pins, formData.pinId, formData.secondaryPinId);
    return ticket;
  }

  private changedTicket(read: Read): DeficiencyTicket {
    const id = { kezId: numberOf(read('deficiencyid')), secondaryId: numberOf(read('deficiencylocalid')) };
    const ticket = this.tickets.getDeficiencyTicketById({ ...id, objRef: 'kez/DeficiencyTicket' })?.copy();
    if (!ticket) throw new Error(`The ticket ${id.kezId ?? id.secondaryId} is not on the device`);
    // Keeps the present value only when the form does not ask. An empty text is an answer: it
    // clears a day or the priority, and makes the title empty.
    const changed = <T>(parameter: Parameter, convert: (value: unknown) => T, present: T): T => {
      const value = read(parameter);
      return value === undefined ? present : convert(value);
    };
    // The keys are the ticket's field names and, in lower case, the keys of its record, as with
    // completionDate and completiondate. Unlike the priority, the status stays when its answer is
    // empty.
    const changes = {
      extCode: changed('deficiencycode', textOf, ticket.extCode),
      title: changed('title', textOf, ticket.title),
      description: changed('description', textOf, ticket.description),
      completionDate: changed('completiondate', dayOf, ticket.completionDate),
      latestCompletionDate: changed('latestcompletiondate', dayOf, ticket.latestCompletionDate),
      external: changed('isexternal', Boolean, ticket.external),
      status: numberOf(read('status')) ?? ticket.status,
      priority: changed('priority', numberOf, ticket.priority),
      ...this.changedAssignee(read, ticket),
    } satisfies Partial<DeficiencyTicket>;
    // The details show the record.
    for (const [name, value] of Object.entries(changes))
      if (value !== Reflect.get(ticket, name))
        ticket.setValueInDatabag(name.toLowerCase(), value instanceof KEZObject ? recordOf(value) : value);
    // Assigned last, because the loop above compares each change with the value that the ticket
    // still has.
    return Object.assign(ticket, changes);
  }

  /** An empty answer takes away only an assignee of its kind. */
  private changedAssignee(
    read: Read,
    { assigneeObjRef, assignee }: DeficiencyTicket,
  ): Pick<DeficiencyTicket, 'assigneeObjRef' | 'assignee'> {
    // An empty text counts as asked, which is what lets an answer take an assignee away further
    // down.
    const asked = (['kez/Employee', 'kez/Branch'] as const).filter((type) => read(ID_OF[type]) !== undefined);
    // The employee is looked at first, so it wins when both fields are filled.
    const answered = asked.find((type) => read(ID_OF[type]));
    if (answered) {
      // The device may not know the present one.
      const isSame = answered === assigneeObjRef && numberOf(read(ID_OF[answered])) === assignee?.id.kezId;
      // If employee 12 is assigned and the answer is 12, the empty result leaves the reference
      // alone; with 15, employee 15 is looked up.
      return isSame ? {} : { assigneeObjRef: answered, assignee: this.findAssignee(read, answered) };
    }
    const isTakenAway = asked.some((type) => type === assigneeObjRef);
    // For a ticket assigned to a branch, an empty employee field changes nothing. When the kind
    // does match, the keys are given with undefined, so that Object.assign overwrites the old
    // values; left out, they would keep them.
    return isTakenAway ? { assigneeObjRef: undefined, assignee: undefined } : {};
  }

  /**
   * Gives nothing for an unknown assignee too. A new ticket takes only the label from here and its
   * number from the form, so the number is kept even then.
   */
  private findAssignee(read: Read, objRef: keyof typeof ID_OF): KEZObject | undefined {
    const id = { kezId: numberOf(read(ID_OF[objRef])), objRef };
    if (!id.kezId) return undefined;
    return objRef === 'kez/Branch' ? this.branches.getBranchById(id) : this.employees.getEmployeeById(id);
  }
}

const ID_OF = { 'kez/Employee': 'empassigneeid', 'kez/Branch': 'branchassigneeid' } as const;

/**
 * Goes from parameter to field and from field to value: a param named title with the
 * associatedfield f7 reads formData.f7. A param without a field is left out and reads as not
 * asked; of two with the same name, the last one counts.
 */
function valuesOf(element: XmlElement, formData: Submission['formData']): Read {
  const fields = new Map<string | undefined, string | undefined>();
  for (const parameter of element.children('param')) {
    const field = parameter.attribute('associatedfield');
    if (field) fields.set(parameter.attribute('name'), field);
  }
  return (parameter) => {
    const field = fields.get(parameter);
    // Only the form's own fields count, so a field called constructor does not read what objects
    // inherit.
    return field !== undefined && Object.hasOwn(formData, field) ? formData[field] : undefined;
  };
}

/**
 * The same shape as the assignee in a new ticket's record: number and label, without the kind,
 * which has its own key.
 */
function recordOf({ id, label }: KEZObject): ReferenceDto {
  return { id: id.kezId, label };
}

function textOf(value: unknown): string | undefined {
  return isUndefinedOrNull(value) ? undefined : toText(value);
}

/** Nothing for 0 and for what is no number. */
function numberOf(value: unknown): number | undefined {
  // An empty text becomes 0 and a word becomes NaN; || drops both, whereas ?? would let them
  // through.
  return Number(toText(value)) || undefined;
}

function dayOf(value: unknown): number | undefined {
  const text = toText(value);
  // Checked first, because parse gives an invalid date for other text and its time would be NaN.
  // The result is midnight in the device's time zone, in milliseconds.
  return isMatch(text, DAY) ? parse(text, DAY, 0).setHours(0, 0, 0, 0) : undefined;
}
