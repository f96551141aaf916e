import { BehaviorSubject } from 'rxjs';
import type { DynForm } from '../../_model/dyn-form';
import type { DynFormData } from '../../_model/dyn-form-data';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { Servicejob } from '../../_model/servicejob';
import type { StopJobs } from '../form-engine/stop-jobs';
import type { DbTarget } from '../persistence/db-target';
import type { FormTarget } from './form-target';

/**
 * The forms that the server defines, and what the user filled in. Where an operation takes a `targetRef` such as
 * "kez/ServiceJob" and no object, the current object of that type counts; without one it rejects.
 */
export abstract class DynFormsService {
  abstract readonly dynForms$: BehaviorSubject<DynForm[]>;
  /** A copy that the caller may change. */
  abstract getDynFormById(id: KEZObjectId | undefined): DynForm | undefined;
  abstract getDynFormByExtId(extId: string | undefined): DynForm | undefined;

  /** @param maxAgeDays 0: the form must have been submitted today */
  abstract isFormFinished(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
    maxAgeDays?: number,
  ): Promise<boolean>;
  /**
   * Whether a delivery can be finished with the form as it is now. Goods that nobody has entered are stored as they are now, for
   * this delivery.
   */
  abstract isFormNotRequiredOrValid(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<boolean>;

  /** @throws when there is no such object */
  abstract getTarget(form: DynForm, targetRef: string | undefined, object?: KEZObject): FormTarget;
  /**
   * Nothing where there is no stop.
   * @param chosen as for `getFormData`
   * @param ended the jobs whose delivery is being ended, in place of those that the stop has by now
   */
  abstract getStopJobs(
    form: DynForm,
    target: FormTarget,
    chosen?: DynFormData,
    ended?: readonly Servicejob[],
  ): Promise<StopJobs | undefined>;
  /** Whether the object is a stop with an open job for which the form has not been submitted. */
  abstract hasUnreportedJob(form: DynForm, object: KEZObject): Promise<boolean>;
  /**
   * What the user goes on with: made when there is nothing yet. Values of other forms are in it when the form's fields are
   * parsed.
   * @param chosen what is to be opened. When it is stored, only its id counts: its values may have changed since it was read
   * @param isComplete nobody fills it in any more: the other forms stay as they are stored
   */
  abstract getFormData(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
    chosen?: DynFormData,
    isComplete?: boolean,
  ): Promise<DynFormData>;
  abstract createNewFormData(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData>;
  /** Gives the row id, which a new one needs for its next save. Rejects when nothing was stored. */
  abstract saveFormData(
    data: DynFormData,
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<number>;
  /** As above, for whoever knows the target. Within a transaction the badges follow after its end. */
  abstract saveFor(target: FormTarget, data: DynFormData, form: DynForm, within?: DbTarget): Promise<number>;
  abstract deleteFormData(data: DynFormData): Promise<boolean>;
  /** Deletes it as a part of the transaction. */
  abstract discardFormData(data: DynFormData, within: DbTarget): Promise<void>;
  /** Keeps the keys with which the back end lets the submission be changed. */
  abstract updateDynFormDataAcuKey(formDataId: number, acukey: string, acid: number): Promise<void>;

  abstract getNotFinishedDynFormDataFor(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData[]>;
  /** Those of all sections of the job. */
  abstract getNotFinishedJobSectionDynFormDataFor(
    form: DynForm,
    targetRef: string | undefined,
    object?: KEZObject,
  ): Promise<DynFormData[]>;
  /** A fresh copy of what is stored. The mode "lastfinished" asks for the latest finished one. */
  abstract getSpecificDynFormDataFor(
    dynFormId: KEZObjectId,
    obj: KEZObject,
    objRef: string | undefined,
    mode: string,
  ): Promise<DynFormData | undefined>;
  /** Of all forms, the latest first, at most 100. */
  abstract getAllDynFormDatasForObj(object: KEZObject): Promise<DynFormData[]>;
  abstract getAmountOfFinishedDynFormForObjRefSince(
    dynFormId: KEZObjectId,
    targetRef: string | undefined,
    timestamp: number,
    object?: KEZObject,
  ): Promise<number>;

  /** The object itself, or the one that has taken its place in the back end. */
  abstract present(object: KEZObject): KEZObject;
}
