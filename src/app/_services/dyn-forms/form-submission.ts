import { Injectable } from '@angular/core';
import { format } from 'date-fns';
import { valueIn, Values } from '../form-engine/controls/control-node';
import { jobsOfVisit } from '../form-engine/stop-jobs';
import type { DynFormData } from '../../_model/dyn-form-data';
import { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { RemoteAction } from '../../_model/remote-action';
import { toText } from '../../_util/functions/values';
import { LoggingService } from '../logging/logging.service';
import { DbPersistenceService } from '../persistence/db-persistence.service';
import type { DbTarget } from '../persistence/db-target';
import { GeneralPostProcessorService } from '../post-processors/general-post-processor.service';
import { tourOf } from '../post-processors/tour-of';
import { DynFormRemoteActionBuilder } from '../remote-action-builder/builders/dyn-form.remote-action-builder';
import { pinIds } from '../remote-action-builder/documentation';
import { PageBuilderContext } from '../remote-action-builder/page-builder-context';
import { mergeDataValues } from '../../_model/remote-action-data-value';
import { RemoteActionService } from '../remote-action/remote-action.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';
import { DynFormsService } from './dyn-forms.service';
import type { FollowUp, FormSession, SubmitOptions } from './form-session';
import { stopIdOf } from './form-target';
import { RefusedDeliveries } from './refused-deliveries';

const NAME = 'FormSubmission';

/** What the submitted value of a field does beside being sent, by the field's attribute "bindTo". */
type BindEffect = (value: unknown, within: DbTarget, object: KEZObject, field: string) => Promise<void>;

const NOT_DELIVERED = '#notdelivered';

/** A form with its requests, which are neither sent nor queued yet. */
export interface PreparedForm {
  session: FormSession;
  /** One for each receiver. They share the values. */
  actions: readonly [RemoteAction, ...RemoteAction[]];
  /** What is sent. */
  values: Values;
  /** What is stored of the form afterwards. */
  finished: DynFormData & { formData: Values };
  pinValues: Values;
  followUp?: FollowUp | undefined;
}

/** Thrown to take a transaction back whose work was only tried out. */
class TriedOut extends Error {}

@Injectable({ providedIn: 'root' })
export class FormSubmission {
  private readonly bindEffects = new Map<string | undefined, BindEffect>([
    [
      '#jobfinished',
      async (value, within, object) => {
        const job = value === 'Ja' ? this.finishedJob(object) : undefined;
        if (job)
          await this.servicejobs.setFinishWithNextServicejobStatusChange({ job, isReported: false }, within);
      },
    ],
    [
      NOT_DELIVERED,
      async (value, within, object, field) => {
        const { clientStateService } = this.builderContext;
        const stop = stopIdOf(object)
          ? object
          : clientStateService.getKezObjectForForm('kez/TourStop', undefined);
        // The same form may say of each job of the stop something else.
        const source = stop === object ? field : `${field} ${object.getKezId()}`;
        if (stop) await this.refusals.set(stop, source, Boolean(value), within);
        else if (value) await this.servicejobs.setNextTourJobEndNotDelivered(true, within);
      },
    ],
  ]);

  constructor(
    private readonly logger: LoggingService,
    private readonly persistence: DbPersistenceService,
    private readonly dynForms: DynFormsService,
    private readonly servicejobs: ServicejobsService,
    private readonly postProcessors: GeneralPostProcessorService,
    private readonly remoteActionService: RemoteActionService,
    private readonly builderContext: PageBuilderContext,
    private readonly refusals: RefusedDeliveries,
  ) {}

  /** Gives what is stored now. A failure leaves everything as it was. */
  async submit(session: FormSession, options: SubmitOptions): Promise<DynFormData> {
    const prepared = await this.prepare(session, options);
    if (prepared.actions[0].cachable)
      await this.persistence.transaction(async (within) => {
        await this.complete(prepared, within);
        for (const action of prepared.actions)
          await this.remoteActionService.sendRemoteAction(action, within);
      });
    else await this.sendAtOnce(prepared);
    return prepared.finished;
  }

  /** Whether the form says that nothing could be delivered. One that was submitted before may mean an earlier visit. */
  refusesDelivery(session: FormSession): boolean {
    const { fields, group } = session;
    return (
      !isBooked(session) &&
      fields.some(({ bindTo, name }) => bindTo === NOT_DELIVERED && Boolean(group.valueAt(name)))
    );
  }

  /** Whatever may take long, or waits for other storage, comes before the transaction. */
  async prepare(
    session: FormSession,
    { receivers, screenshotPath, signatures, pin, followUp }: SubmitOptions,
  ): Promise<PreparedForm> {
    const { form, reopened, data, target } = session.submitted;
    const finishTs = Date.now();
    const entered = session.group.raw();
    const formData = isBooked(session) ? { ...entered, ...data.formData } : { ...signatures, ...entered };
    const values: Values = {
      ...formData,
      finishTstamp: format(finishTs, 'dd.MM.yyyy HH:mm'),
      finishRawTstamp: finishTs,
      isformfinished: 'true',
      referenceTs: data.referenceTs,
    };
    let abortsDistribution = false;
    let manualNumber: unknown;
    for (const field of session.fields) {
      if (field.shouldAbortDistribution()) abortsDistribution = true;
      await field.onPreSend();
      if (field.isManualNextNumberRangeValue) manualNumber = valueIn(values, field.name);
    }
    const before = data.origFormData;
    const tourId = tourOf({ object: target.object, before }, this.builderContext.clientStateService);
    const instance = { ...data, _formpi_abortdistribution: abortsDistribution };
    const build = async (object: KEZObject): Promise<RemoteAction> => {
      const action = await new DynFormRemoteActionBuilder(this.builderContext, {
        ...{ form, object, tourId, instance, values, pin, screenshotPath, manualNumber },
        ...reopened,
        isEditable: form.form.flag('editable'),
      }).generateRemoteAction();
      const params = { formDataId: String(data.formDataId) };
      action.afterSendActions.push({ type: 'action', target: 'updateacukey', params });
      return action;
    };
    const [receiver = target.object, ...others] = receivers ?? [];
    const actions: [RemoteAction, ...RemoteAction[]] = [await build(receiver)];
    for (const other of others) actions.push(await build(other));
    const finished = {
      ...data,
      formData,
      isFormFinished: true,
      finishTs,
      _formpi_manuallysavedatleastonce: true,
      extFileId: toText(actions.at(-1)?.data?.['id']) || data.extFileId,
    };
    return { session, actions, values, finished, pinValues: pinIds(pin), followUp };
  }

  /** Makes the changes on the device that belong to the form, whose values are complete then. */
  async complete(prepared: PreparedForm, within: DbTarget): Promise<void> {
    const { session, finished } = prepared;
    await this.apply(prepared, within);
    const { form, target } = session.submitted;
    await this.dynForms.saveFor(target, finished, form, within);
    await prepared.followUp?.(within);
  }

  /**
   * Completes the values of forms that are sent at once, and changes nothing: the network must not keep the database
   * waiting.
   */
  async tryOut(forms: readonly PreparedForm[]): Promise<void> {
    try {
      await this.persistence.transaction(async (within) => {
        for (const prepared of forms) await this.apply(prepared, within);
        throw new TriedOut();
      });
    } catch (error) {
      if (!(error instanceof TriedOut)) throw error;
    }
  }

  private async apply(
    { session, actions, values, finished, pinValues }: PreparedForm,
    within: DbTarget,
  ): Promise<void> {
    const { form, data, target, endedJobs } = session.submitted;
    Object.assign(values, pinValues);
    const [remoteAction] = actions;
    if (!isBooked(session)) {
      const { object } = target;
      const jobs = endedJobs && jobsOfVisit(endedJobs);
      const submission = {
        form,
        formData: values,
        before: data.origFormData,
        object,
        jobs,
        remoteAction,
        within,
      };
      const updates = await this.postProcessors.handlePostProcessors(submission);
      mergeDataValues(values, updates);
      // Sent once more, or changed, it must still say how it is booked.
      mergeDataValues(finished.formData, updates);
      for (const { bindTo, name } of session.fields) {
        const effect = this.bindEffects.get(bindTo);
        await effect?.(valueIn(values, name), within, object, `${form.getKezId()}.${name}`);
      }
    }
  }

  /** Nothing for a form about another job than the one at work, which goes on. */
  private finishedJob({ id }: KEZObject): KEZObjectId | undefined {
    const { jobAtWorkId: atWork, theState } = this.builderContext.clientStateService;
    const job = id.objRef === 'kez/ServiceJob' ? id : (atWork ?? theState.value?.serviceJobId);
    return !atWork || KEZObject.equals(job, atWork) ? job : undefined;
  }

  /**
   * The follow-up is tried out for the values that the request carries, and done when the server has accepted it. A failure
   * from then on is no reason to send the form again.
   */
  private async sendAtOnce(prepared: PreparedForm): Promise<void> {
    await this.tryOut([prepared]);
    for (const action of prepared.actions) await this.remoteActionService.sendRemoteAction(action);
    try {
      await this.persistence.transaction((within) => this.complete(prepared, within));
    } catch (error) {
      this.logger.error(NAME, '- the server has the form, but the device could not follow', error);
    }
  }
}

/** A submitted form that is only sent once more goes as it was: the device has made its changes. */
function isBooked(session: FormSession): boolean {
  const { data, reopened } = session.submitted;
  return data.isFormFinished && !reopened;
}
