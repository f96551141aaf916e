import { signal } from '@angular/core';
import { Mutex } from 'async-mutex';
import type { AbstractFormField } from '../form-engine/abstract-form-field';
import type { ControlGroup } from '../form-engine/controls/control-group';
import { Control } from '../form-engine/controls/control';
import type { Values } from '../form-engine/controls/control-node';
import { DynFormState, DynFormStateKeys } from '../form-engine/dyn-form-state';
import {
  generateFormGroup,
  restoreAsEntered,
  restoreFormData,
  startEditing,
} from '../form-engine/form-group';
import { idOfJob, StopJobs } from '../form-engine/stop-jobs';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZObject } from '../../_model/kez-object';
import type { Servicejob } from '../../_model/servicejob';
import { isValueSet } from '../../_util/functions/values';
import type { DataTaskAnswer } from '../data-tasks/data-tasks.service';
import type { DbTarget } from '../persistence/db-target';
import { FormPeriod, PagingParams } from './form-period';
import type { FormSessions } from './form-sessions';
import { FormTarget, stopIdOf, targetFor } from './form-target';
import { withoutLostPhotos } from './lost-photos';
import { outdatedNames, without } from './looked-at';
import { rememberTakenOver } from './taken-over';

const NAME = 'FormSession';

export interface FormOptions {
  /** The caller's own copy. */
  form: DynForm;
  /** The type of the object that the form is about, such as "kez/ServiceJob". */
  targetRef: string | undefined;
  /** The current one of this type when it is absent. */
  object?: KEZObject | undefined;
  /** What is to be opened in place of the one that the form's expiration chooses. It is read anew. */
  data?: DynFormData | undefined;
  /** A submitted form is to be changed: the server's keys of the submission. */
  reopened?: { acid: number | undefined; acukey: string | undefined } | undefined;
  /** Nobody fills it in any more: it is sent as it is stored, and asks the server for nothing. */
  isComplete?: boolean;
  /** The jobs whose delivery it is sent with, whatever has become of the stop since. */
  endedJobs?: readonly Servicejob[];
}

/** Fields of their own, with what is entered now. */
export interface FormSummary {
  fields: readonly AbstractFormField[];
  /** Those that only the summary has. */
  added: readonly AbstractFormField[];
  group: ControlGroup;
}

export interface SubmitOptions {
  /** Each gets a request about itself, with the same values. Absent: the object for which the form was opened. */
  receivers?: readonly KEZObject[] | undefined;
  screenshotPath?: string | undefined;
  /** What the summary added. A field of the form itself goes before it. */
  signatures?: Values | undefined;
  pin?: KEZObject | undefined;
  followUp?: FollowUp | undefined;
}

/** What else a submitted form changes on the device: stored together with its request, or not at all. */
export type FollowUp = (within: DbTarget) => Promise<void>;

/**
 * One form while it is filled in: its fields, and what is stored of it. It stays with the object for which it was opened,
 * whatever becomes the current one meanwhile.
 */
export class FormSession {
  readonly state = new DynFormState();
  /** Submitted: there is nothing left to change or to save. */
  readonly isFinished = signal(false);
  /** For a form that shows one month or week at a time. */
  readonly period = signal<FormPeriod | undefined>(undefined);
  /** The last failure of a data task: the form may lack what it needs. */
  readonly dataTaskFailure = signal<{ error: unknown } | undefined>(undefined);

  private constructor(
    private readonly services: FormSessions,
    private readonly options: FormOptions,
    private openedTarget: FormTarget,
    readonly fields: readonly AbstractFormField[],
    readonly group: ControlGroup,
    private readonly data: DynFormData,
    private readonly stopJobs: StopJobs | undefined,
  ) {}

  /** The values with which the user began. */
  private untouched = '';

  /** An older save must not overwrite what was submitted. */
  private readonly turns = new Mutex();

  /** @throws when there is no such object, the form cannot be read or nothing can be stored */
  static async open(services: FormSessions, options: FormOptions): Promise<FormSession> {
    const { form, targetRef, object } = options;
    const target = services.dynForms.getTarget(form, targetRef, object);
    const stopJobs = await services.dynForms.getStopJobs(form, target, options.data, options.endedJobs);
    const fields = await services.parser.parseFields(form, target.object, false, stopJobs);
    const group = generateFormGroup(fields);
    const data = await services.dynForms.getFormData(
      form,
      targetRef,
      target.object,
      options.data,
      options.isComplete,
    );
    const reopened = options.reopened ?? reworkIn(data);
    if (stopIdOf(target.object) && !data.isFormFinished && !reopened)
      data.jobIds = stopJobs?.due.map(idOfJob);
    const session = new FormSession(
      services,
      { ...options, reopened },
      target,
      fields,
      group,
      data,
      stopJobs,
    );
    await session.fill();
    return session;
  }

  get object(): KEZObject {
    return this.target.object;
  }

  get targetRef(): string | undefined {
    return this.options.targetRef;
  }

  async summarize(): Promise<FormSummary> {
    const { parser } = this.services;
    // The defaults are resolved for the main fields only.
    const form = this.options.form.copy();
    const fields = await parser.parseFields(form, this.object, false, this.stopJobs);
    const added = await parser.parseFields(form, this.object, true, this.stopJobs);
    for (const field of fields) field.booked = this.data.origFormData;
    const group = generateFormGroup([...fields, ...added]);
    const values = { ...this.data.formData, ...this.group.raw() };
    restoreAsEntered([...fields, ...added], group, values);
    // A download may have changed the device's goods since the form was opened: they are not what is signed and sent.
    for (const field of fields) field.makeRoomFor(values);
    return { fields, added, group };
  }

  /** The user has the form open and may change it, unless it is submitted. */
  startEditing(): void {
    if (this.isFinished()) return;
    startEditing(this.fields);
    this.untouched = JSON.stringify(this.group.raw());
  }

  setReferenceTime(time: number): void {
    this.data.referenceTs = time;
  }

  async turnPage(params: PagingParams): Promise<void> {
    const period = this.period()?.turn(params);
    if (!period) return;
    this.showPeriod(period);
    await this.loadDataTask();
    // The new data went into the results, too.
    for (const field of this.fields) if (field.formularEquation) field.formSetupFinished();
  }

  /**
   * Stores what is entered so far.
   * @param isManual the user asked for it
   * @throws when it could not be stored
   */
  save(isManual = false): Promise<void> {
    return this.turns.runExclusive(async () => {
      if (this.isFinished()) return;
      const { data } = this;
      const formData = this.group.raw();
      Object.assign(data, {
        formData,
        hasChanges: isManual || JSON.stringify(formData) !== this.untouched || data.hasChanges,
        isFormFinished: false,
        _formpi_manuallysavedatleastonce: data._formpi_manuallysavedatleastonce || isManual,
      } satisfies Partial<DynFormData>);
      data.formDataId = await this.services.dynForms.saveFor(this.target, data, this.options.form);
      await this.settle();
    });
  }

  /**
   * Sends the form, or queues it, and applies it to the device's data: all of that or nothing. Once it is done, a further
   * call does nothing. The form must have been saved.
   */
  submit(options: SubmitOptions = {}): Promise<void> {
    return this.turns.runExclusive(async () => {
      if (this.isFinished()) return;
      const finished = await this.services.submission.submit(this, options);
      Object.assign(this.data, finished);
      this.isFinished.set(true);
      await this.settle();
    });
  }

  /** What a submission needs to know. */
  get submitted() {
    const { options, data, target } = this;
    return { form: options.form, reopened: options.reopened, endedJobs: options.endedJobs, data, target };
  }

  private get target(): FormTarget {
    const present = this.services.dynForms.present(this.openedTarget.object);
    if (present !== this.openedTarget.object) this.openedTarget = targetFor(present, this.openedTarget);
    return this.openedTarget;
  }

  private async fill(): Promise<void> {
    const { form } = this.options.form;
    const isSubmitted = this.data.isFormFinished && !this.options.reopened;
    for (const field of this.fields) field.booked = this.data.origFormData;
    if (form.flag('allowPaging')) this.showPeriod(FormPeriod.now(form.attribute('pagingType')));
    if (this.options.isComplete) restoreAsEntered(this.fields, this.group, this.data.formData);
    else await this.prepareEditing(isSubmitted);
    if (isSubmitted) {
      const values = this.data.formData ?? {};
      for (const field of this.fields) field.makeRoomFor(values);
      // Also what a field would rather find anew.
      this.group.patch(values);
      this.group.disabled = true;
      this.isFinished.set(true);
    } else rememberTakenOver(this.data, this.group);
    const needsSignature = this.group.get(DynFormStateKeys.NEEDS_SIGNATURE);
    if (needsSignature instanceof Control)
      needsSignature.follow(() => this.state.get(DynFormStateKeys.NEEDS_SIGNATURE) ?? false, true);
  }

  /** Formulas count here alone: what is only sent must be what the user has seen. */
  private async prepareEditing(isSubmitted: boolean): Promise<void> {
    if (!Object.keys(this.data.formData ?? {}).length) await this.preload();
    const outdated = outdatedNames(this.options.form, this.fields, this.data);
    restoreFormData(this.fields, without(this.data, outdated));
    if (isSubmitted) return;
    await this.loadDataTask();
    for (const field of this.fields) field.formSetupFinished();
  }

  private showPeriod(period: FormPeriod | undefined): void {
    this.period.set(period);
    if (period) this.setReferenceTime(period.start.getTime());
  }

  /** Values for a form that is empty. */
  private async preload(): Promise<void> {
    const answer = await this.runDataTask('preloadDataTasks');
    if (answer?.key !== 'formdata' || !answer.value) return;
    const { dynForms, files } = this.services;
    this.data.formData = await withoutLostPhotos(files, answer.value as Values);
    // Nothing may be left of it that the next one would begin with in place of newer values.
    if (this.options.form.form.flag('doNotPersistData')) return;
    // From then on the photos among them stay.
    await dynForms.saveFor(this.target, this.data, this.options.form);
    // Until then one may have gone.
    this.data.formData = await withoutLostPhotos(files, this.data.formData);
  }

  private async loadDataTask(): Promise<void> {
    const answer = await this.runDataTask('dataTasks');
    if (!answer) return;
    const values = { ...this.group.raw(), [answer.key]: answer.value };
    try {
      for (const field of this.fields) field.updateValue(values, false);
    } catch (error) {
      this.failDataTask(answer.key, error);
    }
  }

  private async runDataTask(attribute: string): Promise<DataTaskAnswer | undefined> {
    const text = this.options.form.form.attribute(attribute);
    if (!text) return undefined;
    const { key, params } = parseDataTask(text);
    try {
      return await this.services.dataTasks.getDataTask(
        key,
        params.map((param) => this.resolveParam(param)),
      );
    } catch (error) {
      this.failDataTask(key, error);
      return undefined;
    }
  }

  private failDataTask(key: string, error: unknown): void {
    this.services.logger.error(NAME, '- the data task failed', key, error);
    this.dataTaskFailure.set({ error });
  }

  private resolveParam(param: string): string {
    const { form, targetRef } = this.options;
    if (form.form.flag('allowPaging'))
      return param === form.form.attribute('pagingDtReplaceParam') ? String(this.period() ?? '') : param;
    if (param === '#dynformid') return idAsJson(form);
    if (param === '#objid') return idAsJson(this.object);
    return param === '#objref' ? (targetRef ?? '') : param;
  }

  /** After what is entered was stored. Never fails. */
  async settle(): Promise<void> {
    try {
      for (const field of this.fields) {
        await field.saved();
        await field.updateBadgeService(this.object, this.services.badges);
      }
    } catch (error) {
      this.services.logger.error(NAME, '- the form is stored, but what follows from it failed', error);
    }
  }
}

/** The user has left it half changed and may come back by any way: it still is no further form. */
function reworkIn({ isFormFinished, origFormData, acid, acukey }: DynFormData): FormOptions['reopened'] {
  return !isFormFinished && origFormData && acukey ? { acid, acukey } : undefined;
}

/** "loadlastdata(#dynformid|#objid)" */
export function parseDataTask(text: string): { key: string; params: string[] } {
  const [key = ''] = text.split('(');
  if (key === text) return { key, params: [] };
  const [params = ''] = text.slice(text.lastIndexOf('(') + 1).split(')');
  return { key, params: params.split('|') };
}

/** Members without a value are left out. */
function idAsJson({ id: { kezId, secondaryId, objRef } }: KEZObject): string {
  return JSON.stringify({
    kezId: isValueSet(kezId) ? kezId : undefined,
    secondaryId: isValueSet(secondaryId) ? secondaryId : undefined,
    objRef,
  });
}
