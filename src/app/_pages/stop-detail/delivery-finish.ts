/*
 * Walks a delivery through the checks that must pass before it can be reported. The dependent
 * forms are collected from the stop's menu, those already sent are dropped, and the run stops
 * while one is incomplete. Then the last form is filled in, and DeliveryForms prepares the
 * remaining forms and calls back into DeliveryReport to send them. The StopVisit carries the data
 * from step to step, so this service keeps nothing between runs. A failure on the way becomes a
 * warning and the answer false.
 */
import { Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { DynFormModalService } from '../../_components/dyn-form-modal/dyn-form-modal.service';
import { ActionInterpreterService } from '../../_services/action-interpreter/action-interpreter.service';
import { AlertService } from '../../_services/alert/alert.service';
import { DynFormsService } from '../../_services/dyn-forms/dyn-forms.service';
import { ErrorService } from '../../_services/error-handler/error.service';
import { LoadingService } from '../../_services/loading/loading.service';
import { LocationService } from '../../_services/location/location.service';
import { LoggingService } from '../../_services/logging/logging.service';
import { loadedText } from '../../_services/texts/texts';
import { toText } from '../../_util/functions/values';
import { DeliveryForms, DependentForm, STOP_REF } from './delivery-forms';
import { DeliveryReport } from './delivery-report';
import type { StopVisit } from './stop-visit';

const NAME = 'DeliveryFinish';

/** Ends the delivery at a stop: checks its forms, lets the driver fill in the last one, and has everything reported. */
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
    private readonly forms: DeliveryForms,
    private readonly report: DeliveryReport,
    private readonly location: LocationService,
  ) {}

  /** Gives whether the delivery is ended. If not, nothing has changed but what the driver entered. */
  async run(visit: StopVisit): Promise<boolean> {
    // All requests name the position that is looked for while the driver fills in the form.
    const stopLocating = this.location.lookAhead();
    try {
      // The await matters: a bare promise would let its rejection pass the catch below, and the
      // finally block would stop the locating while the driver is still in the form.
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
    // A missing menu or parameter gives NaN, which is falsy like 0 and is turned away below. NaN
    // also equals no form's id, so no form counts as the last one then.
    const finishId = Number(visit.menu?.params?.['deliveryfinishedid']);
    const forms: DependentForm[] = [];
    // The last form stays in the list here, because isSent answers false for it.
    for (const dependent of this.dependentFormsOf(visit, finishId))
      if (!(await this.forms.isSent(visit, dependent))) forms.push(dependent);
    const names = forms.map(({ form }) => `${form.getKezId()} ${form.name}`);
    this.logger.log(NAME, 'Delivery Finish clicked, check dependend forms:', names);
    if (!finishId) {
      await this.errorService.showWarningAlert(await this.text('ERRORS.DELIVERYFINISH'));
      return false;
    }
    const missing: DependentForm[] = [];
    // The last form is exempt, since the driver gets to it only in the modal further down.
    // Checking it here would block every delivery where it is still open.
    for (const dependent of forms)
      if (!dependent.isLast && !(await this.dynForms.isFormNotRequiredOrValid(dependent.form, dependent.ref)))
        missing.push(dependent);
    if (missing.length) {
      await this.askFor(missing);
      return false;
    }
    // Asked only after the other forms have passed, so that nobody fills in the last form and is
    // then sent back for another.
    if (!(await this.hasFilledIn(finishId, visit))) {
      this.logger.log(NAME, 'DeliveryFinish was canceled, do not proceed');
      return false;
    }
    // The callback returns the promise of the report. The submission can therefore wait for it,
    // and on failure discard its screenshots and leave the forms unsettled.
    await this.forms.submit(visit, forms, (prepared, followUp) =>
      this.report.send(visit, prepared, followUp),
    );
    this.logger.log(NAME, 'finished delivery transaction');
    return true;
  }

  private async hasFilledIn(finishId: number, visit: StopVisit): Promise<boolean> {
    const form = this.dynForms.getDynFormById({ kezId: finishId, objRef: 'kez/DynForm' });
    // A last form that is already submitted is not asked for again, and the run goes straight on
    // to the submission.
    if (form && (await this.forms.isLastSent(visit, form))) return true;
    return this.loadingService.hideDuring(() => this.modal.open(finishId, STOP_REF));
  }

  /**
   * Keeps the order of the menu and gives an empty list without one. With finishId 12, an item
   * with target '12' becomes the last form and one with target '7' an ordinary one, provided both
   * forms have showatfinishdialog.
   */
  private dependentFormsOf({ menu }: StopVisit, finishId: number): DependentForm[] {
    return (menu?.items ?? []).flatMap(({ kind, action }) => {
      if (kind !== 'menuitem' || action?.type !== 'form') return [];
      const form = this.dynForms.getDynFormById({ kezId: Number(action.target), objRef: 'kez/DynForm' });
      // Empty text becomes undefined, so a form without a reference looks the same wherever the
      // ref is passed on.
      const ref = toText(action.params?.['targetRef']) || undefined;
      return form?.showatfinishdialog ? [{ form, ref, isLast: form.id.kezId === finishId }] : [];
    });
  }

  private async askFor(missing: readonly DependentForm[]): Promise<void> {
    // Each button opens its form with the same ref under which it was found incomplete. The texts
    // load asynchronously, so this is a list of promises that is resolved, in the same order,
    // before the alert shows.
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

  private text(key: string, params?: Record<string, unknown>): Promise<string> {
    return loadedText(this.translate, `PAGE.STOP-DETAIL.${key}`, params);
  }
}
