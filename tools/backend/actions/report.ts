import type { Company } from '../data/company.ts';
import type { MadeRecord } from '../data/reference.ts';
import { STATUS, type Job } from '../data/jobs.ts';
import type { JsonObject } from '../endpoint.ts';
import { isObject } from '../request-body.ts';
import { numberOf } from '../values.ts';

/** What a user reported: a queued request, with the records of the company that it names. */
export class Report {
  readonly company: Company;
  readonly username: string;
  readonly body: JsonObject;

  constructor(company: Company, username: string, body: JsonObject) {
    this.company = company;
    this.username = username;
    this.body = body;
  }

  /** When it happened: as the user corrected it, else as the device noted it. */
  get time(): number {
    return numberOf(this.body.edtTs) || numberOf(this.body.ts) || Date.now();
  }

  get employee() {
    return this.company.employees.find(({ appusername }) => appusername === this.username);
  }

  /** The job that the report is about; one that a device created has no number of ours yet, only its own text. */
  get job(): Job | undefined {
    const { sjobid, objId, objRef, skey, sjobkey } = this.body;
    const isJob = !objRef || objRef === 'kez/ServiceJob';
    return this.findJob(sjobid ?? (isJob ? objId : undefined), skey ?? sjobkey);
  }

  /** The job that the user chose in a wizard. */
  get nextJob(): Job | undefined {
    const { next_sjobid: id, next_sjob_secondarykey: key } = this.body;
    return this.findJob(isObject(id) ? id.kezId : undefined, key);
  }

  findJob(id: unknown, key?: unknown): Job | undefined {
    const { jobs } = this.company;
    const byId = id ? jobs.find((job) => job.id === numberOf(id)) : undefined;
    const hasKey = (job: Job) => job.appaccountingnumber === key || job.accountingnumber === key;
    return byId ?? (key ? jobs.find(hasKey) : undefined);
  }

  /** Of records that a device may have made: those have only the number they got there until it hears of ours. */
  findMade<T extends MadeRecord>(records: readonly T[], id: unknown, localId: unknown): T | undefined {
    if (id) return records.find((record) => record.id === numberOf(id));
    if (!localId) return undefined;
    return records.find(
      ({ entitycreateddevicetoken, entitycreatedlocaldeviceid }) =>
        entitycreatedlocaldeviceid === numberOf(localId) &&
        entitycreateddevicetoken === numberOf(this.body.tokenid),
    );
  }

  /** Work on the job stops here. */
  leaveJob(): void {
    if (this.job) this.job.status = this.body.sjobfinish ? STATUS.finished : STATUS.suspended;
  }

  startJob(job: Job | undefined): void {
    if (job) job.status = STATUS.inProgress;
  }

  /** From now on the user does this. */
  note(activity: string | undefined, job?: Job): void {
    const { journal } = this.company;
    journal.push({ tstamp: this.time, activity, job: job?.id, actionkey: this.body.actionkey });
  }
}

/** What a queued request does to the company's data; it may add members to the reply. */
export type Action = (report: Report) => JsonObject | void;

export type Actions = Readonly<Record<string, Action>>;
