/*
 * Finds form definitions and reads, creates, saves and counts what is entered into them for an
 * object such as a tour stop. Most public methods first resolve a target, which joins the object
 * with a key from the current client state, and then ask the data DAO with it. Reading an entry
 * may create it and also pulls values from other forms, recursively, into fields that refer to
 * them. Saving, creating and deleting entries ends in a recount of the open ones for the badges.
 * When a service job is replaced by another, its entries move along and later lookups are
 * redirected.
 */
import { Injectable } from '@angular/core';
import type { AbstractFormField } from '../form-engine/abstract-form-field';
import type { ControlGroup } from '../form-engine/controls/control-group';
import { generateFormGroup, restoreAsEntered } from '../form-engine/form-group';
import { dueJobs, idOfJob, StopJobs } from '../form-engine/stop-jobs';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import { Databag, KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';
import { TourStop } from '../../_model/tour-stop';
import { isArray, toText } from '../../_util/functions/values';
import { XmlElement } from '../../_util/functions/xml-element';
import { BadgesService } from '../badges/badges.service';
import { ClientStateService } from '../client-state/client-state.service';
import { MissingObjectError } from '../client-state/missing-object-error';
import { LeftOutRecords } from '../data/left-out-records';
import { ReceivedDataService } from '../data/received-data.service';
import { DeficiencyTicketsService } from '../deficiency-ticket/deficiency-tickets.service';
import { DynFormParserService } from '../dyn-form-parser/dyn-form-parser.service';
import { LoggingService } from '../logging/logging.service';
import type { DbTarget } from '../persistence/db-target';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { DynFormDataDaoService } from './dyn-form-data-dao.service';
import { DynFormsDaoService } from './dyn-forms-dao.service';
import { DynFormsService } from './dyn-forms.service';
import { FormTarget, formTarget, stopIdOf } from './form-target';
import { isOnlyLookedAt, outdatedNames, without } from './looked-at';
import { isChanged } from './taken-over';

/** How a form is read that refers to others. */
interface Reading {
  /**
   * Passed on unchanged along the whole chain, so each form referred to is looked up for the same
   * kind of object, but with its own additional key.
   */
  readonly targetRef: string | undefined;
  /** Nobody fills it in any more: the others stay as they are stored. */
  readonly isComplete: boolean;
  /** The forms that led here. They are not looked through again. */
  readonly path: readonly (string | undefined)[];
}

@Injectable({ providedIn: 'root' })
export class DynFormsZivadOervice extends ReceivedDataService<DynForm> implements DynFormsService {
  readonly serviceName = 'DynFormsZivadOervice';
  readonly dynForms$ = this.data$;
  protected readonly dataName = 'DynForms';

  /** By the type of the object and the form's attribute "additionalDataKey": what a form is kept apart by. */
  private readonly additionalKeys = new Map<string, () => string | undefined>([
    ['kez/ServiceJob jobsection', () => keyOf('_js', this.state?.jobSectionId?.kezId)],
    ['kez/ServiceJob deficiencyticket', () => keyOf('_dt', this.currentTicket())],
    ['kez/Employee tour', () => keyOf('_t', this.state?.tourId?.kezId)],
  ]);
  /**
   * Filled by followJob and read by present, so that a caller still holding the old job reaches
   * the entries of the one that replaced it.
   */
  private readonly takenOver: { old: KEZObject; taken: KEZObject }[] = [];

  constructor(
    logger: LoggingService,
    dao: DynFormsDaoService,
    private readonly dataDao: DynFormDataDaoService,
    private readonly leftOut: LeftOutRecords,
    private readonly parser: DynFormParserService,
    private readonly clientState: ClientStateService,
    private readonly badges: BadgesService,
    private readonly tickets: DeficiencyTicketsService,
    private readonly servicejobs: ServicejobsService,
  ) {
    super(logger, dao);
    servicejobs.whenTakenOver((old, taken) => this.followJob(old, taken));
  }

  /**
   * Compares the ids as numbers, so a stored "12" matches 12. The caller gets a copy, because the
   * found form belongs to the list that all callers share.
   */
  getDynFormById(id: KEZObjectId | undefined): DynForm | undefined {
    return this.copyOf(id && this.dynForms$.value.find((form) => Number(form.id.kezId) === Number(id.kezId)));
  }

  getDynFormByExtId(extId: string | undefined): DynForm | undefined {
    return this.copyOf(extId ? this.dynForms$.value.find(({ extid }) => extid === extId) : undefined);
  }

  /** Replaces the definitions. One that cannot be read is left out. */
  async updateDynForms(records: readonly Databag[], within?: DbTarget): Promise<void> {
    // Filtering comes first, so that one broken definition does not keep the readable ones from
    // being received.
    await this.receive(
      records.filter((record) => this.isReadable(record)),
      within,
    );
  }

  /**
   * Calls the inherited clear directly, because the override in this class would delete the
   * entered data as well.
   */
  async clearOnlyDefinitions(within?: DbTarget): Promise<void> {
    await super.clear(within);
  }

  /**
   * Finished means that a finished entry exists and that no job of the stop is still waiting to be
   * reported. A stop whose form was submitted for job 7 counts as unfinished again once an open
   * job 8 has joined it.
   */
  async isFormFinished(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
    maxAgeDays = 0,
  ): Promise<boolean> {
    // An object of another type than the form's target is ignored; the target then comes from the
    // client state.
    const given = object?.id.objRef === targetRef ? object : undefined;
    const target = this.getTarget(form, targetRef, given);
    const isFinished = await this.dataDao.isFinished(form, target, maxAgeDays);
    return isFinished && !(await this.hasUnreportedJob(form, target.object));
  }

  /**
   * Checks a form without showing it: the fields are parsed, filled from the stored entry and
   * validated as a group. This is not a pure query, since getFormData may create an entry and
   * renew may store replaced values.
   */
  async isFormNotRequiredOrValid(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<boolean> {
    // Parsing and filling work on a copy, so what they change in the form does not reach the
    // caller's one.
    const copy = form.copy();
    const target = this.getTarget(copy, targetRef, object);
    const fields = await this.parse(copy, target);
    const data = await this.getFormData(copy, targetRef, object);
    const group = await this.renew(copy, fields, data);
    if (!data.formData && copy.form.attribute('preloadDataTasks'))
      this.logger.warn(this.serviceName, 'preloaddatatask in background form not supported yet');
    // An invalid form still passes as long as none of its fields is required as a dependent form.
    return group.valid() || !fields.some((field) => field.isRequiredAsDependentForm());
  }

  /**
   * An object that is passed in wins over the one in the client state. With neither, this throws,
   * so callers need no check for a missing target. A replaced job is swapped for its successor
   * here, which is why lookups should go through this method.
   */
  getTarget(form: DynForm, targetRef: string | undefined, object?: KEZObject): FormTarget {
    const found = object ?? this.clientState.getKezObjectForForm(targetRef, undefined);
    if (!found)
      throw new MissingObjectError(
        `${this.serviceName}- Could not load Kez Object ${targetRef} to load dynForm`,
      );
    return formTarget(this.present(found), this.additionalKey(form, targetRef));
  }

  /**
   * Determines the jobs that a form covers and those that are due in it. The result is undefined
   * when the target is not of a stop and no stop is current. Passing ended replaces the lookup of
   * the stop's jobs with that list.
   */
  async getStopJobs(
    form: DynForm,
    target: FormTarget,
    chosen?: DynFormData,
    ended?: readonly Servicejob[],
  ): Promise<StopJobs | undefined> {
    const isOfStop = stopIdOf(target.object) !== undefined;
    const stopId = isOfStop ? target.object.id : this.state?.tourStopId;
    if (!stopId) return undefined;
    const jobs = ended ?? this.servicejobs.getServiceJobsForTourStopId(stopId);
    // One may have been paid by card meanwhile. The office may have finished one, too: its delivery is ended all the same.
    const present = (job: Servicejob) => this.servicejobs.getServiceJobById(job.id) ?? job;
    // Both lists go through present, so they hold the current state of each job, or the passed one
    // if the job is no longer found.
    const withDue = (due: readonly Servicejob[]) => ({ all: jobs.map(present), due: due.map(present) });
    // For an object that is not of a stop nothing is looked up as reported, and no draft is
    // consulted.
    if (!isOfStop) return withDue(dueJobs(jobs, [], undefined));
    const data = await this.findData(form, target, chosen);
    const reported = await this.dataDao.findReportedJobs(form, target);
    // The jobs of a draft count once something was changed in it. Otherwise undefined is passed
    // on, which differs from the empty list that is used when ended is given.
    const begun = data?.hasChanges ? data.jobIds : undefined;
    // What goes out unseen is never a further form for the same goods.
    return withDue(dueJobs(jobs, reported, ended ? (begun ?? []) : begun));
  }

  /**
   * True as soon as one job of the stop is on the device, still belongs to this stop, is not
   * finished and is missing from the reported ones. With job 7 reported, 8 finished and 9 open,
   * job 9 decides and the answer is true. Objects other than a tour stop have no such jobs.
   */
  async hasUnreportedJob(form: DynForm, object: KEZObject): Promise<boolean> {
    if (!(object instanceof TourStop)) return false;
    const reported = await this.dataDao.findReportedJobs(form, formTarget(object));
    // By the list of this very object: a job that has joined since it was looked up does not count.
    return object.servicejobIds.some((id) => {
      const job = this.servicejobs.getServiceJobById(id);
      const isHere = job?.tourStop?.id.kezId === object.id.kezId;
      return job && isHere && !job.isJobFinished && !reported.includes(idOfJob(job));
    });
  }

  /**
   * Gives the stored entry or creates one, with values taken over from other forms. With
   * isComplete set, the drafts of those other forms are shown as stored and their rows are not
   * renewed.
   */
  async getFormData(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
    chosen?: DynFormData,
    isComplete = false,
  ): Promise<DynFormData> {
    const target = this.getTarget(form, targetRef, object);
    return this.read(form, target, { targetRef, isComplete, path: [] }, chosen);
  }

  async createNewFormData(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData> {
    return this.create(form, this.getTarget(form, targetRef, object));
  }

  saveFormData(
    data: DynFormData,
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<number> {
    return this.saveFor(this.getTarget(form, targetRef, object), data, form);
  }

  async saveFor(target: FormTarget, data: DynFormData, form: DynForm, within?: DbTarget): Promise<number> {
    const id = await this.dataDao.save(data, form, target, within);
    // Inside a transaction the recount waits for the commit, so the badges do not count an entry
    // that is rolled back. Nobody awaits that recount, which is fine because countOpenForms
    // catches its own errors.
    if (within) within.afterCommit(() => void this.countOpenForms());
    else await this.countOpenForms();
    return id;
  }

  /**
   * A failed delete is logged and reported as false, and the badges are left as they are. Callers
   * have to look at the result, since nothing is thrown.
   */
  async deleteFormData(data: DynFormData): Promise<boolean> {
    try {
      await this.dataDao.delete(data);
    } catch (error) {
      this.logger.error(this.serviceName, '- Error Deleting Form Data:', error);
      return false;
    }
    await this.countOpenForms();
    return true;
  }

  /**
   * Unlike deleteFormData, this lets an error through to the caller, who owns the transaction and
   * has to know that it failed.
   */
  async discardFormData(data: DynFormData, within: DbTarget): Promise<void> {
    await this.dataDao.delete(data, within);
    within.afterCommit(() => void this.countOpenForms());
  }

  async updateDynFormDataAcuKey(formDataId: number, acukey: string, acid: number): Promise<void> {
    try {
      await this.dataDao.updateAcuKey(formDataId, acukey, acid);
    } catch (error) {
      this.logger.error(this.serviceName, '- Error updating acukey:', error);
    }
  }

  async getNotFinishedDynFormDataFor(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData[]> {
    return this.dataDao.findOpen(form, this.getTarget(form, targetRef, object));
  }

  async getNotFinishedJobSectionDynFormDataFor(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData[]> {
    // Just the object is handed over, without the additional key, so the search is not narrowed to
    // the current job section.
    return this.dataDao.findOpenOfJobSections(form, this.getTarget(form, targetRef, object).object);
  }

  /**
   * Any mode other than 'lastfinished' gets the first entry. The object is used as given, without
   * the detour through present, and an unknown form throws before anything is searched.
   */
  async getSpecificDynFormDataFor(
    dynFormId: KEZObjectId,
    object: KEZObject,
    objRef: string | undefined,
    mode: string,
  ): Promise<DynFormData | undefined> {
    const target = formTarget(object, this.additionalKey(this.knownForm(dynFormId), objRef));
    const id = dynFormId.kezId ?? dynFormId.secondaryId;
    return mode === 'lastfinished'
      ? this.dataDao.findLastFinished(id, target)
      : this.dataDao.findFirst(id, target);
  }

  getAllDynFormDatasForObj(object: KEZObject): Promise<DynFormData[]> {
    return this.dataDao.findAll(object);
  }

  async getAmountOfFinishedDynFormForObjRefSince(
    dynFormId: KEZObjectId,
    targetRef: string | undefined,
    timestamp: number,
    object?: KEZObject,
  ): Promise<number> {
    const target = this.getTarget(this.knownForm(dynFormId), targetRef, object);
    return this.dataDao.countFinishedSince(dynFormId.kezId, target, timestamp);
  }

  present(object: KEZObject): KEZObject {
    return this.takenOver.find(({ old }) => KEZObject.equals(old.id, object.id))?.taken ?? object;
  }

  /** What was filled in, but not the definitions. */
  override async reset(): Promise<void> {
    await super.reset();
    await this.dataDao.clear();
  }

  /**
   * Removes the entered data as well as the definitions, both within the same transaction if one
   * is given.
   */
  override async clear(within?: DbTarget): Promise<void> {
    await this.dataDao.clear(within);
    await super.clear(within);
  }

  private get state() {
    return this.clientState.theState.value;
  }

  /**
   * A form that cannot be copied is logged and then treated like one that does not exist, so
   * callers have just one case to handle.
   */
  private copyOf(form: DynForm | undefined): DynForm | undefined {
    try {
      return form?.copy();
    } catch (error) {
      // Stored by an earlier version of the app.
      this.logger.error(this.serviceName, '- cannot read the form', form?.id, error);
      return undefined;
    }
  }

  /**
   * The parsed result is dropped, as parsing serves purely as the test. A record that fails is
   * noted among the left out ones.
   */
  private isReadable(record: Databag): boolean {
    try {
      XmlElement.parse(toText(record['formdata']));
      return true;
    } catch (error) {
      this.leftOut.of('dynforms')(record, error);
      return false;
    }
  }

  /**
   * Hands out the shared definition itself and not a copy, so it must only be read.
   */
  private knownForm(id: KEZObjectId): DynForm {
    const form = this.dynForms$.value.find(({ id: { kezId } }) => Number(kezId) === Number(id.kezId));
    if (!form) throw new Error(`There is no form ${id.kezId}`);
    return form;
  }

  /**
   * The map holds functions, so the key follows the client state at the moment of the call. A form
   * with additionalDataKey "tour" for 'kez/Employee' gets "_t12" during tour 12 and "_t13" in the
   * next, and thus separate entries. An unlisted combination gives no key.
   */
  private additionalKey({ form }: DynForm, targetRef: string | undefined): string | undefined {
    const key = this.additionalKeys.get(`${targetRef} ${form.attribute('additionalDataKey')}`);
    if (!key) this.logger.warn(this.serviceName, '- no additional data key for', targetRef);
    return key?.();
  }

  /**
   * Without a current ticket there is no key. A ticket that is selected but not found throws
   * instead, because returning undefined would mix its entries with those kept without a ticket.
   */
  private currentTicket(): string | undefined {
    const id = this.state?.deficiencyTicketId;
    if (!id) return undefined;
    const ticket = this.tickets.getDeficiencyTicketById(id);
    if (!ticket) throw new Error(`The deficiency ticket ${id.kezId ?? id.secondaryId} is not on the device`);
    const { entityCreatedDeviceToken, entityCreatedLocalDeviceId } = ticket;
    return `${entityCreatedDeviceToken}_${entityCreatedLocalDeviceId}`;
  }

  /**
   * Looks in three steps: a chosen entry with an id is read afresh from the database, a chosen one
   * without an id is used as it is, and otherwise the current entry for the target is taken.
   * Undefined tells read to create a new one.
   */
  private async findData(
    form: DynForm,
    target: FormTarget,
    chosen?: DynFormData,
  ): Promise<DynFormData | undefined> {
    const found = chosen?.formDataId
      ? await this.dataDao.find(chosen.formDataId, form, target.object)
      : chosen;
    if (found) return found;
    const current = await this.dataDao.findCurrent(form, target);
    // A submitted one cannot be changed: a job that has joined the stop since needs a new one.
    return current?.isFormFinished && (await this.hasUnreportedJob(form, target.object))
      ? undefined
      : current;
  }

  private async read(
    form: DynForm,
    target: FormTarget,
    reading: Reading,
    chosen?: DynFormData,
  ): Promise<DynFormData> {
    const data = (await this.findData(form, target, chosen)) ?? (await this.create(form, target));
    const path = [...reading.path, form.extid];
    // Ends circular references. If A refers to B and B back to A, the path is [A] when B is read
    // and [A, B] when A comes up again; A is then returned as stored, without looking through its
    // fields once more.
    if (!reading.path.includes(form.extid))
      await this.takeOver(form, target.object, data, { ...reading, path });
    return data;
  }

  private async parse(form: DynForm, target: FormTarget): Promise<AbstractFormField[]> {
    const stopJobs = await this.getStopJobs(form, target);
    return this.parser.parseFields(form, target.object, false, stopJobs);
  }

  /** Fills in the fields as they are stored. What is out of date is replaced, also for other forms that show it. */
  private async renew(
    form: DynForm,
    fields: readonly AbstractFormField[],
    data: DynFormData,
  ): Promise<ControlGroup> {
    const group = generateFormGroup(fields);
    // The outdated names have to be known before restoring: those fields are left out there, keep
    // the value that the fresh group proposes, and are read back from it into the form data.
    const outdated = outdatedNames(form, fields, data);
    restoreAsEntered(fields, group, without(data, outdated));
    const renewed = outdated.map((name): [string, unknown] => [name, group.valueAt(name)]);
    const formData = { ...data.formData, ...Object.fromEntries(renewed) };
    // Writes just when a replaced value really differs, which saves a database write on each look
    // at an unchanged form. The passed data is changed in place, so the caller sees the new
    // values, too.
    if (outdated.length && JSON.stringify(formData) !== JSON.stringify(data.formData)) {
      data.formData = formData;
      await this.dataDao.renew(data);
    }
    return group;
  }

  private async create(form: DynForm, target: FormTarget): Promise<DynFormData> {
    const data = await this.dataDao.create(form, target);
    await this.countOpenForms();
    return data;
  }

  /** Puts the values of other forms into the fields that refer to them, until the user changes them there. */
  private async takeOver(
    form: DynForm,
    object: KEZObject,
    data: DynFormData,
    reading: Reading,
  ): Promise<void> {
    // What was submitted stays as it is.
    if (data.isFormFinished) return;
    // Several fields may refer to the same form; it is read once and then reused, including any
    // renewal of its rows.
    const others = new Map<string, DynFormData>();
    for (const field of form.form.children('field')) {
      // The first part of the default value is skipped. From "x.F1.qty" come the form F1 and its
      // field qty, while "x.F1" has no field and takes the name of the form. A fourth part makes
      // the reference invalid and the field is passed over.
      const [, extId, name, ...rest] = toText(field.value('defValue')).split('.');
      const fieldName = field.attribute('name') ?? '';
      // A field that the user has changed is left alone, otherwise each reading would overwrite
      // the input.
      if (!field.flag('isRef') || extId === undefined || rest.length || isChanged(data, fieldName)) continue;
      const other = this.getDynFormByExtId(extId);
      let value: unknown = other?.name;
      if (name !== undefined && other) {
        // The other form is looked up for the same object, but with the additional key that its
        // own definition asks for.
        const target = this.getTarget(other, reading.targetRef, object);
        const otherData = others.get(extId) ?? (await this.readOther(other, target, reading));
        others.set(extId, otherData);
        value = otherData.formData?.[name];
        // Remembers which untouched drafts lent their rows to this entry.
        if (isArray(value) && isOnlyLookedAt(other, otherData))
          data.shownDrafts = [...(data.shownDrafts ?? []), otherData.formDataId ?? 0];
        // A zero is a real entry, whereas an empty text or false in a draft is not.
        const isEntered = otherData.isFormFinished || (otherData.hasChanges && (value || value === 0));
        // When the draft has nothing entered, the last finished entry may step in, provided it was
        // finished no earlier than this entry was created. For an entry created at 1000, one
        // finished at 1200 supplies its value; one finished at 900 does not, and the value of the
        // draft stays.
        const sent = isEntered ? undefined : await this.dataDao.findLastFinished(other.id.kezId, target);
        // The user has seen it here. A next one that has begun since is no reason to take it away.
        if (sent?.finishTs && sent.finishTs >= data.entityCreatedTstamp) value = sent.formData?.[name];
      }
      data.formData = { ...data.formData, [fieldName]: value };
      // The value is kept a second time apart from the form data, so what was taken over can still
      // be told from what the user enters later.
      data.takenOver = { ...data.takenOver, [fieldName]: value };
    }
  }

  /** As others show it: of a draft that was only looked at, with the rows that the device proposes by now. */
  private async readOther(other: DynForm, target: FormTarget, reading: Reading): Promise<DynFormData> {
    const data = await this.read(other, target, reading);
    const hasRows = Object.values(data.formData ?? {}).some(isArray);
    if (hasRows && !reading.isComplete && isOnlyLookedAt(other, data)) {
      // The renewal needs parsed fields of the other form, so it works on a copy of the
      // definition. The data itself is passed on and changed in place, which is how the new rows
      // reach the returned entry.
      const copy = other.copy();
      await this.renew(copy, await this.parse(copy, target), data);
    }
    return data;
  }

  /** What was saved stays saved when this fails. */
  private async countOpenForms(): Promise<void> {
    try {
      // The callback turns the id of a stop into the key under which its entries are kept; it
      // gives undefined for a stop that the client state does not find.
      const { all, byJob } = await this.dataDao.countOpen((kezId) =>
        this.clientState
          .getKezObjectForForm('kez/TourStop', { kezId, objRef: 'kez/TourStop' })
          ?.getDynFormDataKey(),
      );
      await this.badges.setMultiInstanceAmountBadge(all);
      await this.badges.setJobSectionInstanceAmountBadge(byJob);
    } catch (error) {
      this.logger.error(this.serviceName, 'Error reading dyn form multi instance amount', error);
    }
  }

  /**
   * The entries move before the pair is noted. In the reverse order, a lookup during the move
   * would already ask for the new job while its entries are still kept under the old one.
   */
  private async followJob(old: Servicejob, taken: Servicejob): Promise<void> {
    await this.dataDao.moveTo(old, taken);
    this.takenOver.push({ old, taken });
    await this.countOpenForms();
  }
}

/**
 * Only undefined means that there is no key. An id of 0 counts and gives, for example, "_t0".
 */
function keyOf(prefix: string, id: string | number | undefined): string | undefined {
  return id === undefined ? undefined : prefix + id;
}
