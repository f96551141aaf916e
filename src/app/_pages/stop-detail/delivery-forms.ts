import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { FormScreenshot } from '../../_components/dyn-form/form-screenshot';
import type { DynForm } from '../../_model/dyn-form';
import type { KEZObject } from '../../_model/kez-object';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import type { FollowUp, FormSession } from '../../_services/dyn-forms/form-session';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { FormSubmission, PreparedForm } from '../../_services/dyn-forms/form-submission';
import { RefusedDeliveries } from '../../_services/dyn-forms/refused-deliveries';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { loadedText } from '../../_services/texts/texts';
import { DeliveryEnds } from './delivery-ends';
import { SplitBranches } from './split-branches';
import type { StopVisit } from './stop-visit';

const NAME = 'DeliveryForms';
export const STOP_REF = 'kez/TourStop';

/** A form of the stop's menu that belongs to the delivery. */
export interface DependentForm {
  readonly form: DynForm;
  /** The type of the object for which it is filled in. */
  readonly ref: string | undefined;
  /** Whether it is the one that ends the delivery. */
  readonly isLast: boolean;
}

interface OpenedForm extends DependentForm {
  readonly session: FormSession;
  /** By the driver, not only by the app. */
  readonly isSaved: boolean;
}

/** Submits the forms of a delivery without showing them. */
@Injectable({ providedIn: 'root' })
export class DeliveryForms {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly errorService: ErrorService,
    private readonly clientState: ClientStateService,
    private readonly dynForms: DynFormsService,
    private readonly sessions: FormSessions,
    private readonly submission: FormSubmission,
    private readonly screenshot: FormScreenshot,
    private readonly splitBranches: SplitBranches,
    private readonly refusals: RefusedDeliveries,
    private readonly ends: DeliveryEnds,
  ) {}

  /** Whether the form need not go with the delivery. */
  async isSent(visit: StopVisit, { form, ref, isLast }: DependentForm): Promise<boolean> {
    const object = this.objectOf(visit, ref);
    // Others stay current after their submission, and the last one speaks for the whole delivery.
    if (!object || isLast || form.expiration !== 'REQUEST') return false;
    return this.isSubmitted(visit, form, ref, object);
  }

  /** Whether the last form is submitted already: from the stop's menu, or from its modal before the app ended. */
  async isLastSent(visit: StopVisit, form: DynForm): Promise<boolean> {
    const { tourStop } = visit;
    if (await this.isSubmitted(visit, form, STOP_REF, tourStop)) return true;
    // One that stays current cannot be filled in again, however old it is.
    if (form.expiration === 'REQUEST') return false;
    return (await this.dynForms.getFormData(form, STOP_REF, tourStop)).isFormFinished;
  }

  /**
   * Whether the driver has submitted the form by itself at this visit, and entered nothing since into a further one. A new one
   * in its place would report the same goods again, and so would one that was only looked at. A job that has joined since
   * does need one.
   */
  private async isSubmitted(
    visit: StopVisit,
    form: DynForm,
    ref: string | undefined,
    object: KEZObject,
  ): Promise<boolean> {
    const begun = await this.dynForms.getNotFinishedDynFormDataFor(form, ref, object);
    if (begun.some(({ hasChanges }) => hasChanges)) return false;
    if (await this.dynForms.hasUnreportedJob(form, object)) return false;
    const sent = await this.dynForms.getSpecificDynFormDataFor(form.id, object, ref, 'lastfinished');
    return sent !== undefined && this.ends.isSince(visit.tourStop, object, sent);
  }

  /** @param send gets those that must be sent, together. When it fails, none is submitted */
  async submit(
    visit: StopVisit,
    dependentForms: readonly DependentForm[],
    send: (forms: readonly PreparedForm[], followUp: FollowUp) => Promise<void>,
  ): Promise<void> {
    const screenshots: string[] = [];
    const forms: PreparedForm[] = [];
    try {
      const opened: OpenedForm[] = [];
      for (const dependent of dependentForms) opened.push(await this.open(visit, dependent));
      const isRefused =
        (await this.refusals.isRefused(visit.tourStop)) ||
        opened.some(({ session, isSaved }) => isSaved && this.submission.refusesDelivery(session));
      for (const form of opened) {
        const prepared = await this.prepare(visit, form, isRefused, screenshots);
        if (prepared) forms.push(prepared);
      }
      // Goods of a refused delivery would go out unseen at the next visit.
      const refused = opened.filter(
        ({ ref, session, isSaved }) => isRefused && !isSaved && ref === STOP_REF && hasGoods(session),
      );
      await send(forms, async (within) => {
        for (const { session } of refused)
          await this.dynForms.discardFormData(session.submitted.data, within);
      });
    } catch (error) {
      for (const path of screenshots) await this.screenshot.discard(path);
      throw error;
    }
    for (const { session } of forms) await session.settle();
  }

  /** Nothing when the form need not be sent. */
  private async prepare(
    { tourStop }: StopVisit,
    { form, ref, session, isSaved }: OpenedForm,
    isRefused: boolean,
    screenshots: string[],
  ): Promise<PreparedForm | undefined> {
    // What nobody touched proposes that all goods are handed over.
    const isNeeded = isSaved || (!isRefused && hasGoods(session));
    const receivers = ref === STOP_REF ? this.splitBranches.of(tourStop) : undefined;
    if (!isNeeded || receivers?.length === 0) {
      this.logger.log(NAME, 'skip generating Remote action for form', form.name, 'as it is not required');
      return undefined;
    }
    const screenshotPath = await this.takeScreenshot();
    if (screenshotPath) screenshots.push(screenshotPath);
    return this.submission.prepare(session, { receivers, screenshotPath });
  }

  private async open(visit: StopVisit, dependent: DependentForm): Promise<OpenedForm> {
    const { form, ref, isLast } = dependent;
    const object = this.objectOf(visit, ref);
    const options = { form, targetRef: ref, object, isComplete: true, endedJobs: visit.jobs };
    // One that was sent from its modal is over: a new one in its place would be empty.
    const isSent = isLast && !form.form.flag('showSaveAndCloseButton');
    const data =
      isSent && object
        ? await this.dynForms.getSpecificDynFormDataFor(form.id, object, ref, 'lastfinished')
        : undefined;
    const session = await this.sessions.open({ ...options, data });
    const isSaved = isLast || session.submitted.data._formpi_manuallysavedatleastonce;
    return { ...dependent, session, isSaved };
  }

  /** The stop as it was when the driver began to end the delivery. Nothing once it is gone, and its goods with it. */
  private objectOf({ tourStop }: StopVisit, ref: string | undefined): KEZObject | undefined {
    const current = this.clientState.getKezObjectForForm(ref, undefined);
    return current && ref === STOP_REF ? tourStop : current;
  }

  /** The forms are not on the screen, so the image is blank. The delivery goes on without one. */
  private async takeScreenshot(): Promise<string | undefined> {
    try {
      return await this.screenshot.take(undefined);
    } catch (error) {
      const message = await loadedText(this.translate, 'COMPONENT.DYNFORM.ERRORS.SCREENSHOT');
      await this.errorService.showErrorAlert(message, error);
      return undefined;
    }
  }
}

/** Such a form goes out though nobody has saved it. */
function hasGoods({ fields }: FormSession): boolean {
  return fields.some((field) => field.isRequiredAsDependentForm());
}
