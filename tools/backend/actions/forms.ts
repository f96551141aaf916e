/*
 * Receives filled-in forms and carries their effects into the company data. `receive` finds the
 * form, settles its numbers, books its rows through `book`, runs the post-processors and files a
 * PDF where the form asks for one. Two memories let a form come again: `submissions` leads from
 * its number to the PDF to replace, and `bookedForms` holds the values already booked. The
 * handlers in `POST_PROCESSORS` create or change tickets and update the job.
 */
import { randomUUID } from 'node:crypto';

import { pdf } from '../files.ts';
import { storedFile } from '../data/ext-files.ts';
import { FORM, forms, type Form, type PostProcessor } from '../data/forms.ts';
import { STATUS, type Job } from '../data/jobs.ts';
import { referenceTo } from '../data/reference.ts';
import { TICKET_STATUS, type Ticket } from '../data/tickets.ts';
import type { JsonObject } from '../endpoint.ts';
import { isObject } from '../request-body.ts';
import { pinOf } from './documents.ts';
import { book } from './form-bookings.ts';
import { numberOf, textOf } from '../values.ts';
import type { Actions, Report } from './report.ts';

type Values = Readonly<Record<string, unknown>>;

/** A day as forms write it, "24.12.2026". */
function dayOf(value: unknown): number | undefined {
  // Months count from 0 in `Date`, so "24.12.2026" becomes month 11 and yields local midnight of
  // that day. Text of another shape matches nothing and gives undefined.
  const [, day, month, year] = /^(\d\d)\.(\d\d)\.(\d{4})$/.exec(textOf(value)) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)).getTime() : undefined;
}

/** What the form does not ask for stays as it is. */
function ticketMembers({ company }: Report, values: Values) {
  const { title, description, deficiencycode, priority, isexternal, completiondate, latestcompletiondate } =
    values;
  // An assignee that was sent but matches no employee sets both members below to undefined, which
  // clears the earlier one when they are assigned to a known ticket.
  const assignee = company.employees.find(({ id }) => id === numberOf(values.empassigneeid));
  return {
    ...(title !== undefined && { title: textOf(title), label: textOf(title) }),
    ...(description !== undefined && { description: textOf(description) }),
    ...(deficiencycode !== undefined && { extcode: textOf(deficiencycode) }),
    ...(priority !== undefined && { priority: numberOf(priority) }),
    ...(isexternal !== undefined && { external: Boolean(isexternal) }),
    ...(completiondate !== undefined && { completiondate: dayOf(completiondate) }),
    ...(latestcompletiondate !== undefined && { latestcompletiondate: dayOf(latestcompletiondate) }),
    ...(values.empassigneeid !== undefined && {
      assigneeobjref: assignee && 'kez/Employee',
      assignee: assignee && referenceTo(assignee),
    }),
  };
}

/** The device keeps its own ticket until ours comes with the two numbers by which it knows it. */
function createTicket(report: Report, values: Values, formData: JsonObject, job: Job): Ticket {
  const { company, body, username, employee, time } = report;
  const id = company.nextId();
  const pin = pinOf(report);
  // The order of the spreads matters: defaults come first, the form's values override them, and
  // the members after them cannot be overridden by the form.
  return {
    ...{ label: '', priority: 20, external: false },
    ...ticketMembers(report, values),
    id,
    casenumber: id,
    casenumberwithprefix: `M-${id}`,
    exttype: 'KEZ-DFY',
    status: TICKET_STATUS.open,
    ownerobjref: 'kez/ServiceJob',
    owner: referenceTo(job),
    alertcount: 0,
    ...(pin && { pin }),
    ...(employee && { creator: referenceTo(employee) }),
    entitycreatedtstamp: time,
    entitycreateduser: username,
    entitycreateddevicetoken: numberOf(body.tokenid),
    entitycreatedlocaldeviceid: numberOf(formData.entitycreatedlocaldeviceid),
  };
}

const POST_PROCESSORS: Readonly<
  Record<PostProcessor['type'], (report: Report, values: Values, formData: JsonObject) => void>
> = {
  deficiency: (report, values, formData) => {
    const { company, job } = report;
    const { deficiencyid: id, deficiencylocalid: localId } = values;
    // A ticket that was named but not found is not created: that takes a form with neither number,
    // and a job to own the ticket.
    const known = report.findMade(company.tickets, id, localId);
    if (known) {
      // Missing or 0 keeps the present status.
      const status = numberOf(values.status) || known.status;
      Object.assign(known, ticketMembers(report, values), { status });
    } else if (job && id == null && localId == null) {
      company.tickets.push(createTicket(report, values, formData, job));
    }
  },
  updatemodelobject: ({ job }, values) => {
    // Empty text, 0 and false are dropped, so a form can set or change members of the job but not
    // clear them.
    const entered = Object.entries(values).filter(([, value]) => Boolean(value));
    if (job) Object.assign(job, Object.fromEntries(entered));
  },
};

/** What was entered, on paper, under the name by which the device looks for it. */
function file(report: Report, form: Form, formData: JsonObject, acid: number, acukey: string): number {
  const { company, body, job } = report;
  // Only plain values are printed, each cut to 80 characters, and no more than the first 34 of
  // them. Lists and objects, such as the rows of a field, do not appear.
  const lines = Object.entries(formData)
    .filter(([, value]) => ['string', 'number', 'boolean'].includes(typeof value))
    .map(([name, value]) => `${name}: ${String(value).slice(0, 80)}`);
  const id = company.nextId();
  company.extFiles.push(
    storedFile({
      id,
      name: form.name,
      extension: 'pdf',
      owner: numberOf(body.objId) || (job?.id ?? 0),
      content: pdf(form.name, [lines.slice(0, 34)]),
      more: {
        objref: textOf(body.objRef) || 'kez/ServiceJob',
        extfiletypesyscode: 'FORM',
        extfiletypeshortname: 'Formulare',
        extfileid: `${textOf(body.id)}_pdf`,
        acukey,
        activityconfirmation: { id: acid, label: form.name },
      },
    }),
  );
  // Kept with the submission, so that the next version of the form can remove this document.
  return id;
}

/**
 * A form that was changed comes with the number it got before, and replaces the old one. It may also come once more, or for
 * several customers.
 */
function receive(report: Report): JsonObject | void {
  const { company, body } = report;
  const form = forms.find(({ id }) => id === numberOf(body.dynformid));
  const rawData = isObject(body.options) ? body.options.rawData : undefined;
  const formData = isObject(rawData) && isObject(rawData.formdata) ? rawData.formdata : {};
  if (!form) return;

  // Only a number handed out here before counts as a repetition; with any other the form gets a
  // new one.
  const earlier = company.submissions.get(numberOf(body.acid));
  const acid = earlier ? numberOf(body.acid) : company.nextId();
  const acukey = textOf(body.acukey) || randomUUID();
  const created = isObject(rawData) ? textOf(rawData.formCreatedTs) : '';
  // Names the filled-in form independently of its submissions: form 7 created at "1000" is "7
  // created 1000" under whatever number it comes. Without a creation time the number has to do, so
  // only a resubmission under the same number is recognised.
  const instance = created ? `${form.id} created ${created}` : `number ${acid}`;
  // Must run before the new values replace the old ones, since amounts are booked as differences.
  // If 5 pieces were delivered before and the form now says 7, 2 are booked; compared with itself
  // it would book none.
  book(report, formData, company.bookedForms.get(instance));
  company.bookedForms.set(instance, formData);
  for (const { type, params } of form.postProcessors ?? []) {
    // `params` leads from the processor's name for a value to the field of the form. A field that
    // was not sent gives undefined, which `ticketMembers` takes as not asked for.
    const values = Object.entries(params).map(([name, field]) => [name, formData[field]]);
    POST_PROCESSORS[type](report, Object.fromEntries(values) as Values, formData);
  }
  if (form.id === FORM.takeOverTour) {
    const tour = company.tours.find(({ id }) => id === numberOf(body.objId));
    if (tour) Object.assign(tour, { takenover: true, status: STATUS.accepted });
  }
  // Uses the entry read at the start, as the line below overwrites it under the same number.
  if (earlier?.pdf) {
    company.extFiles = company.extFiles.filter(({ record }) => record.id !== earlier.pdf);
  }
  // Even a form that is not filed gets an entry, an empty one, by which its number is known when
  // it comes again.
  company.submissions.set(acid, form.isFiled ? { pdf: file(report, form, formData, acid, acukey) } : {});
  // Sending these two back with a changed form makes it replace this one and keep its key.
  return { acid, acukey };
}

export const formActions: Actions = { dynform: receive };
