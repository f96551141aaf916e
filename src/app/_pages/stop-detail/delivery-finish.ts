import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { FormScreenshot } from '../../_components/dyn-form/form-screenshot';
import type { DynForm } from '../../_model/dyn-form';
import type { RemoteAction } from '../../_model/remote-action';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { AlertService } from '../../_services/alert/alert.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import type { FormSession } from '../../_services/dyn-forms/form-session';
import { FormSessions } from '../../_services/dyn-forms/form-sessions';
import { FormSubmission, PreparedForm } from '../../_services/dyn-forms/form-submission';
import { ErrorService } from '../../_services/error-handler/error.service';
import { GPSTrackService } from '../../_services/gps-track/gps-track.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LocationService } from '../../_services/location/location.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { TourJobEndRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tour-job-end.remote-action-builder';
import { TourTravelRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from '../../_services/remote-action-builder/builders/tour-travel.remote-action-type';
import type { GenericRemoteActionBuilder } from '../../_services/remote-action-builder/generic-remote-action-builder';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { loadedText } from '../../_services/texts/texts';
import { TourService } from '../../_services/tour/tour.service';
import { toText } from '../../_util/functions/values';
import { SplitBranches } from './split-branches';
import type { StopVisit } from './stop-visit';

const NAME = 'DeliveryFinish';
const STOP_REF = 'kez/TourStop';

/** A form of the stop's menu that belongs to the delivery. */
interface DependentForm {
  readonly form: DynForm;
  /** The type of the object for which it is filled in. */
  readonly ref: string | undefined;
}

/**
 * Ends the delivery at a stop: checks its forms, lets the driver fill in the last one, and reports forms, jobs and
 * departure together.
 */
@Injectable({ providedIn: 'root' })
export class DeliveryFinish {
  constructor(
    private readonly logger: LoggingService,
    private readonly translate: TranslateService,
    private readonly alertService: AlertService,
    private readonly errorService: ErrorService,
    private readonly loadingService: LoadingService,
    private readonly actionInterpreter: ActionInterpreterService,
    private readonly modal: DynFormModalService,
    private readonly dynForms: DynFormsService,
    private readonly sessions: FormSessions,
    private readonly submission: FormSubmission,
    private readonly screenshot: FormScreenshot,
    private readonly splitBranches: SplitBranches,
    private readonly location: LocationService,
    private readonly context: PageBuilderContext,
    private readonly tourService: TourService,
    private readonly gpsTrackService: GPSTrackService,
    private readonly outbox: RemoteActionService,
    private readonly sender: RemoteActionSender,
  ) {}

  /** Gives whether the delivery is ended. If not, nothing has changed but what the driver entered. */
  async run(visit: StopVisit): Promise<boolean> {
    // All requests name the position that is looked for while the driver fills in the form.
    const stopLocating = this.location.lookAhead();
    try {
      return await this.finish(visit);
    } catch (error) {
      this.logger.error(NAME, 'Could not generate tour job end remote action:', error);
      await this.errorService.showWarningAlert(await this.text('ERRORS.DELIVERYFINISH'), error);
      return false;
    } finally {
      stopLocating();
    }
  }

  private async finish(visit: StopVisit): Promise<boolean> {
    const finishId = Number(visit.menu?.params?.['deliveryfinishedid']);
    const forms = this.dependentFormsOf(visit);
    const names = forms.map(({ form }) => `${form.getKezId()} ${form.name}`);
    this.logger.log(NAME, 'Delivery Finish clicked, check dependend forms:', names);
    if (!finishId) {
      await this.errorService.showWarningAlert(await this.text('ERRORS.DELIVERYFINISH'));
      return false;
    }
    const missing: DependentForm[] = [];
    for (const dependent of forms)
      if (
        dependent.form.id.kezId !== finishId &&
        !(await this.dynForms.isFormNotRequiredOrValid(dependent.form, dependent.ref))
      )
        missing.push(dependent);
    if (missing.length) {
      await this.askFor(missing);
      return false;
    }
    if (!(await this.loadingService.hideDuring(() => this.modal.open(finishId, STOP_REF)))) {
      this.logger.log(NAME, 'DeliveryFinish was canceled, do not proceed');
      return false;
    }
    await this.report(visit, forms, finishId);
    return true;
  }

  private dependentFormsOf({ menu }: StopVisit): DependentForm[] {
    return (menu?.items ?? []).flatMap(({ kind, action }) => {
      if (kind !== 'menuitem' || action?.type !== 'form') return [];
      const form = this.dynForms.getDynFormById({ kezId: Number(action.target), objRef: 'kez/DynForm' });
      const ref = toText(action.params?.['targetRef']) || undefined;
      return form?.showatfinishdialog ? [{ form, ref }] : [];
    });
  }

  private async askFor(missing: readonly DependentForm[]): Promise<void> {
    const buttons = missing.map(async ({ form, ref }) => ({
      text: await this.text('DEPENDENDFORMS.OPEN-FORM', { formname: form.name }),
      handler: () =>
        void this.actionInterpreter.executeAction({
          type: 'form',
          target: String(form.getKezId()),
          params: { targetRef: ref },
        }),
    }));
    const names = missing.map(({ form }) => form.name).join(', ');
    // In German for everybody, like the servers' instructions about it.
    await this.alertService.show({
      title: 'Fehler',
      message: `Nicht alle benötigte Formulare sind abgeschlossen: ${names}`,
      additionalButtons: await Promise.all(buttons),
    });
  }

  /** What takes long, or waits for somebody else, comes before the one transaction. */
  private async report(
    visit: StopVisit,
    dependentForms: readonly DependentForm[],
    finishId: number,
  ): Promise<void> {
    const screenshots: string[] = [];
    const forms: PreparedForm[] = [];
    try {
      for (const dependent of dependentForms) {
        const prepared = await this.prepare(visit, dependent, finishId, screenshots);
        if (prepared) forms.push(prepared);
      }
      const actions = forms.flatMap((form) => form.actions);
      await this.sendAtOnce(forms, actions);
      await this.sender.sendAll(
        this.buildersFor(
          visit,
          actions.filter(({ cachable }) => cachable),
        ),
        async (within) => {
          for (const form of forms) await this.submission.complete(form, within);
        },
      );
    } catch (error) {
      for (const path of screenshots) await this.screenshot.discard(path);
      throw error;
    }
    this.logger.log(NAME, 'finished delivery transaction');
    for (const { session } of forms) await session.settle();
  }

  /** Nothing when the form need not be sent. */
  private async prepare(
    { tourStop }: StopVisit,
    { form, ref }: DependentForm,
    finishId: number,
    screenshots: string[],
  ): Promise<PreparedForm | undefined> {
    const isFinishForm = form.id.kezId === finishId;
    const session = await this.open({ form, ref }, isFinishForm);
    const isNeeded =
      isFinishForm ||
      session.submitted.data._formpi_manuallysavedatleastonce ||
      session.fields.some((field) => field.isRequiredAsDependentForm());
    const receivers = ref === STOP_REF ? this.splitBranches.of(tourStop) : undefined;
    if (!isNeeded || receivers?.length === 0) {
      this.logger.log(NAME, 'skip generating Remote action for form', form.name, 'as it is not required');
      return undefined;
    }
    const screenshotPath = await this.takeScreenshot();
    if (screenshotPath) screenshots.push(screenshotPath);
    return this.submission.prepare(session, { receivers, screenshotPath });
  }

  private async open({ form, ref }: DependentForm, isFinishForm: boolean): Promise<FormSession> {
    const options = { form, targetRef: ref, isComplete: true };
    // One that was sent from its modal is over: a new one in its place would be empty.
    const isSent = isFinishForm && !form.form.flag('showSaveAndCloseButton');
    const object = isSent ? this.context.clientStateService.getKezObjectForForm(ref, undefined) : undefined;
    const data =
      object && (await this.dynForms.getSpecificDynFormDataFor(form.id, object, ref, 'lastfinished'));
    return this.sessions.open({ ...options, data });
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

  /** Forms that must not wait. What the server has accepted stays with it when a later one fails. */
  private async sendAtOnce(forms: readonly PreparedForm[], actions: readonly RemoteAction[]): Promise<void> {
    const urgent = actions.filter(({ cachable }) => !cachable);
    if (!urgent.length) return;
    await this.submission.tryOut(forms);
    for (const action of urgent) await this.outbox.sendRemoteAction(action);
  }

  private buildersFor(
    { tour, tourStop: { id }, jobs, branch }: StopVisit,
    formActions: readonly RemoteAction[],
  ): GenericRemoteActionBuilder[] {
    const { context, tourService, gpsTrackService } = this;
    const end = new TourJobEndRemoteActionBuilder(context, this.outbox, jobs, branch, formActions);
    if (!tour || tour.hasActiveManagedDevice || !context.isTrue('kezmc.tour.btrip-generation')) return [end];
    const { STOP_LEAVE } = TourTravelRemoteActionType;
    const services = { tourService, gpsTrackService };
    return [end, new TourTravelRemoteActionBuilder(context, services, STOP_LEAVE, tour, { id, branch })];
  }

  private text(key: string, params?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `PAGE.STOP-DETAIL.${key}`, params);
  }
}
