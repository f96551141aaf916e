/*
 * Turns four kinds of queued report into changes of the company's jobs: a new job, one taken away
 * from its employee and crew, a corrected position and a card payment. The handlers find their
 * records by the numbers in the body and change nothing when there is none to work on, so the
 * sender gets the same reply either way.
 */
import { createJob, STATUS } from '../data/jobs.ts';
import { numberOf, textOf } from '../values.ts';
import type { Actions, Report } from './report.ts';
import { moveJob } from './stops.ts';

/** The device has such a job already; it drops its own copy once ours carries the number it gave. */
function create({ company, body, time }: Report): void {
  const customer = company.branches.find(({ id }) => id === numberOf(body.branchid));
  // An unknown number falls back to the first branch, but `customer` stays undefined, and that
  // marks the position as not precise below.
  const branch = customer ?? company.branches[0];
  if (!branch) return;
  const address = {
    fullstreet: `${textOf(body.street)} ${textOf(body.streetnr)}`.trim(),
    pcdecity: `${textOf(body.pcde)} ${textOf(body.city)}`.trim(),
    validcustomername: textOf(body.customername),
  };
  // Only parts with text stay: a report with a street but no town yields `fullstreet` and no empty
  // `pcdecity`.
  const entered = Object.fromEntries(Object.entries(address).filter(([, text]) => text));
  company.jobs.push(
    createJob(
      {
        id: company.nextId(),
        name: textOf(body.name),
        description: textOf(body.desc),
        hour: new Date(time).getHours(),
        more: {
          ...entered,
          appaccountingnumber: textOf(body.accnumber),
          geodataisaddresspreciseormanual: Boolean(customer),
        },
      },
      branch,
    ),
  );
}

export const jobActions: Actions = {
  jobcreation: create,
  unassignservicejob: ({ company, job }) => {
    if (!job) return;
    // Without a target tour this only takes the job out of its stop; employee, status and crews
    // are left to the lines below.
    moveJob(company, job);
    delete job.employee;
    job.status = STATUS.created;
    company.crews = company.crews.filter(({ jobid }) => jobid !== job.id);
  },
  updateposition: ({ company, body }) => {
    const records = body.objref === 'kez/Branch' ? company.branches : company.jobs;
    const record = records.find(({ id }) => id === numberOf(body.objid));
    if (!record) return;
    record.validlatitude = numberOf(body.lat);
    record.validlongitude = numberOf(body.long);
    record.geodataisaddresspreciseormanual = true;
    record.geodataismanual = true;
  },
  paymentreceipt: (report) => {
    const { company, body } = report;
    const job = report.findJob(body.objid);
    if (!job) return;
    job.paidamtcard = numberOf(body.amount);
    job.paymentref = textOf(body.ref);
    job.cardtype = textOf(body.cardtype);
    job.paymentmerchantreceiptstring = textOf(body.merchantreceipt);
    job.paymentcustomerreceiptstring = textOf(body.customerreceipt);
    // The job holds a mere reference, so the tour itself is looked up to carry the flag.
    const tour = company.tours.find(({ id }) => id === job.tour?.id);
    if (tour) tour.cardPaymentDone = true;
  },
};
