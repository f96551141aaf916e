/*
 * Translates jobs into table rows and back, and keeps two marks about the finishing of jobs in a
 * key-value store. One overlay of local status values is given both to the base class and to the
 * record class. Methods that take a target hand it on, so that their writes can be part of a
 * larger transaction.
 */
import { Injectable } from '@angular/core';
import type { Databag, KEZObject } from '../../_model/kez-object';
import { Servicejob, type ServicejobDto, SERVICEJOB_LOCALSTATUS_ATTRIBUTES } from '../../_model/servicejob';
import { isValueSet } from '../../_util/functions/values';
import { DbDaoService } from '../data/db-dao.service';
import type { RecordClass } from '../data/record-class';
import { Columns, referenceColumns } from '../data/record-table';
import { RecordTables } from '../data/record-tables';
import { LOCALSTATUS_SERVICEJOB, LocalStatusService } from '../local-status/local-status.service';
import { CommittedKeyValuesService } from '../persistence/committed-key-values.service';
import type { DbTarget } from '../persistence/db-target';
import {
  LocalServicejobDbTableDefinition,
  ServicejobDbTableDefinition,
} from './servicejob-db-table-definitions';
import { ServicejobsDaoService } from './servicejobs-dao.service';
import type { ServicejobFinish } from './servicejobs.service';

/**
 * Both keys name values already stored on devices; under another name those would no longer be
 * found.
 */
const FINISH_KEY = 'servicejob_finish_with_next_status_change';
const NOT_DELIVERED_KEY = 'tourjob_finish_with_not_delivered';

/** With the names of their columns, which would else be put together for each of thousands of jobs. */
const REFERENCES = [
  ...['employee', 'equipment', 'branch', 'customerbranch', 'recipientbranch', 'location'],
  ...['projsupervisor', 'supervisor', 'tour', 'tourstop', 'tagtemplatevalid'],
].map((name) => ({ name, id: `${name}id`, label: `${name}label` }));

@Injectable({ providedIn: 'root' })
export class ServicejobsDbDaoService extends DbDaoService<Servicejob> implements ServicejobsDaoService {
  readonly recordClass: RecordClass<Servicejob>;

  constructor(
    tables: RecordTables,
    table: ServicejobDbTableDefinition,
    localTable: LocalServicejobDbTableDefinition,
    localStatus: LocalStatusService,
    private readonly keyValues: CommittedKeyValuesService,
  ) {
    // Held in a local constant because the base class needs it as an argument, and this cannot be
    // used before super has returned.
    const overlays = localStatus.open<Servicejob>(LOCALSTATUS_SERVICEJOB, SERVICEJOB_LOCALSTATUS_ATTRIBUTES);
    super(tables, { table, localTable, labelsOf: 'kez/ServiceJob', overlays });
    // The same overlays as in the tables, so that jobs made from this class and jobs read from
    // storage share their local values.
    this.recordClass = overlays.around(Servicejob);
  }

  /**
   * The labels may be absent, in which case the job is made without them.
   */
  fromUser(entered: ServicejobDto): Servicejob {
    return this.recordClass.fromDto(entered, undefined, this.labels?.current);
  }

  /**
   * Takes away the jobs of this device and the finish mark. Unlike clear, it does not go through
   * the clearing of the base class.
   */
  override async reset(): Promise<void> {
    await this.clearLocalRecords();
    await this.keyValues.store(FINISH_KEY, undefined);
  }

  /**
   * Both steps get the same target, so within a transaction the records and the mark go together
   * or stay together.
   */
  override async clear(within?: DbTarget): Promise<void> {
    await super.clear(within);
    await this.keyValues.store(FINISH_KEY, undefined, within);
  }

  setFinishWithNextServicejobStatusChange(
    finish: ServicejobFinish | undefined,
    within?: DbTarget,
  ): Promise<void> {
    // Passing undefined takes the mark away, just as clear does.
    return this.keyValues.store(FINISH_KEY, finish, within);
  }

  async getFinishWithNextServicejobStatusChange(): Promise<ServicejobFinish | undefined> {
    const stored = await this.keyValues.load<ServicejobFinish | boolean>(FINISH_KEY);
    // The stored value may be a plain true, which is read as a finish that is not reported. A
    // stored false and a missing value both give undefined.
    return stored === true ? { isReported: false } : stored || undefined;
  }

  setNextTourJobEndNotDelivered(notDelivered: boolean, within?: DbTarget): Promise<void> {
    return this.keyValues.store(NOT_DELIVERED_KEY, notDelivered, within);
  }

  async getTourJobStatusEndNotDelivered(within?: DbTarget): Promise<boolean> {
    // Nothing stored counts as false.
    return (await this.keyValues.load<boolean>(NOT_DELIVERED_KEY, within)) ?? false;
  }

  /**
   * The keys are column names, so a new one needs its column in both tables.
   */
  override toColumns(job: Servicejob) {
    // Later keys win, so branchlabel has to stand after the columns of the branch: for a branch
    // without an id those carry no label and would wipe it out. Keywords are stored as one text,
    // 'a' and 'b' as 'a,b'.
    return {
      label: job.label,
      keywordlist: job.keywordlist.join(','),
      description: job.description,
      priority: job.priority,
      status: job.status,
      validpersonstring: job.validpersonstring,
      contactinfo: job.contactinfo,
      validphonenumber: job.validphonenumber,
      validmail: job.validmail,
      validlatitude: job.validlatitude,
      validlongitude: job.validlongitude,
      validmatchingradius: job.validmatchingradius,
      ...columnsOf('employee', job.employee),
      ...columnsOf('equipment', job.equipment),
      ...columnsOf('branch', job.branch),
      // Shown also while the back end does not know the branch.
      branchlabel: job.branch?.label,
      ...columnsOf('location', job.location),
      accountingnumber: job.accountingnumber,
      name: job.name,
      ...columnsOf('projsupervisor', job.projsupervisor),
      ...columnsOf('supervisor', job.supervisor),
      plannedtime: job.plannedtime,
      additionalinfotext: job.additionalinfotext,
      branchname: job.branchname,
      branchfullstreet: job.branchfullstreet,
      branchcity: job.branchcity,
      createdtstamp: job.createdtstamp,
      geodataisaddresspreciseormanual: job.geodataisaddresspreciseormanual,
      pcdecity: job.pcdecity,
      fullstreet: job.fullstreet,
      appaccountingnumber: job.appaccountingnumber,
      validcustomername: job.validcustomername,
      ispermanentjob: job.ispermanentjob,
      tourordernumber: job.tourordernumber,
      ...columnsOf('tour', job.tour),
      ...columnsOf('tourstop', job.tourStop),
      ...referenceColumns('tagtemplatevalid', job.tagtemplatevalid),
      geodataismanual: job.geodataismanual,
      ...columnsOf('customerbranch', job.customerbranch),
      ...columnsOf('recipientbranch', job.recipientbranch),
    };
  }

  /**
   * SQLite keeps booleans as numbers: 1 becomes true, while 0 and null both become false.
   */
  override fromColumns(columns: Columns) {
    const members: Databag = {
      geodataisaddresspreciseormanual: columns['geodataisaddresspreciseormanual'] === 1,
      geodataismanual: columns['geodataismanual'] === 1,
      ispermanentjob: columns['ispermanentjob'] === 1,
    };
    // Each reference is put together from its two columns, 'tour' from tourid and tourlabel. It is
    // an object even where both are null.
    for (const { name, id, label } of REFERENCES) members[name] = { id: columns[id], label: columns[label] };
    return members;
  }
}

/**
 * A reference without an id is treated as none at all, and its label is not passed on either.
 */
function columnsOf(name: string, reference: KEZObject | undefined): Columns {
  return referenceColumns(name, isValueSet(reference?.id.kezId) ? reference : undefined);
}
