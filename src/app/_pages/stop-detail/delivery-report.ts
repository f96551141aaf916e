/*
 * Sends what a delivery has to report in two stages. Actions that are not cachable go out first,
 * one after the other; the rest travel with the end of the jobs and, where it applies, the
 * departure in a single sendAll. The local bookkeeping runs in the callback of that call, and its
 * steps share the same `within`. If the first stage fails, the second is not begun, and the error
 * reaches the caller, which cleans up.
 */
import { Injectable } from '@angular/core';
import type { RemoteAction } from '../../_model/remote-action';
import type { FollowUp } from '../../_services/dyn-forms/form-session';
import { FormSubmission, PreparedForm } from '../../_services/dyn-forms/form-submission';
import { RefusedDeliveries } from '../../_services/dyn-forms/refused-deliveries';
import { jobsOfVisit } from '../../_services/form-engine/stop-jobs';
import { GPSTrackService } from '../../_services/gps-track/gps-track.service';
import { TourJobEndRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tour-job-end.remote-action-builder';
import { TourTravelRemoteActionBuilder } from '../../_services/remote-action-builder/builders/tour-travel.remote-action-builder';
import { TourTravelRemoteActionType } from '../../_services/remote-action-builder/builders/tour-travel.remote-action-type';
import type { GenericRemoteActionBuilder } from '../../_services/remote-action-builder/generic-remote-action-builder';
import { PageBuilderContext } from '../../_services/remote-action-builder/page-builder-context';
import { RemoteActionSender } from '../../_services/remote-action-builder/remote-action-sender';
import { RemoteActionService } from '../../_services/remote-action/remote-action.service';
import { TourService } from '../../_services/tour/tour.service';
import { DeliveryEnds } from './delivery-ends';
import type { StopVisit } from './stop-visit';

/** Reports the forms of a delivery, the end of its jobs and the departure together. */
@Injectable({ providedIn: 'root' })
export class DeliveryReport {
  constructor(
    private readonly submission: FormSubmission,
    private readonly context: PageBuilderContext,
    private readonly tourService: TourService,
    private readonly gpsTrackService: GPSTrackService,
    private readonly outbox: RemoteActionService,
    private readonly sender: RemoteActionSender,
    private readonly refusals: RefusedDeliveries,
    private readonly ends: DeliveryEnds,
  ) {}

  async send(visit: StopVisit, forms: readonly PreparedForm[], followUp: FollowUp): Promise<void> {
    const actions = forms.flatMap((form) => form.actions);
    // The network must not keep the transaction waiting.
    await this.sendAtOnce(forms, actions);
    // The exact counterpart of the filter in sendAtOnce, so an action takes one of the two ways
    // and not both. Of three actions with one not cachable, one is sent at once and two go along
    // with the job end.
    const queued = actions.filter(({ cachable }) => cachable);
    // The steps are awaited in turn, so one that fails keeps the later ones from running. All
    // forms are completed here, also those whose actions went out at once.
    await this.sender.sendAll(this.buildersFor(visit, queued), async (within) => {
      for (const form of forms) await this.submission.complete(form, within);
      // Comes from DeliveryForms and discards the data of unsaved forms with goods when the
      // delivery is refused.
      await followUp(within);
      await this.refusals.useUp(visit.tourStop, within);
      // DeliveryForms asks the same service whether a sent form is newer, to tell this visit's
      // forms from earlier ones.
      await this.ends.add(visit.tourStop, within);
    });
  }

  /** Forms that must not wait. What the server has accepted stays with it when a later one fails. */
  private async sendAtOnce(forms: readonly PreparedForm[], actions: readonly RemoteAction[]): Promise<void> {
    const urgent = actions.filter(({ cachable }) => !cachable);
    if (!urgent.length) return;
    // Must come before the first request, as what the server has accepted is not taken back. It
    // gets all forms, not just the urgent ones, so a problem with any of them can surface while
    // nothing is sent.
    await this.submission.tryOut(forms);
    // One at a time: if the second of three fails, the first stays with the server, and neither
    // the third nor the job end is sent.
    for (const action of urgent) await this.outbox.sendRemoteAction(action);
  }

  private buildersFor(
    { tour, tourStop: { id }, jobs, branch }: StopVisit,
    formActions: readonly RemoteAction[],
  ): GenericRemoteActionBuilder[] {
    const { context, tourService, gpsTrackService } = this;
    // Whether this delivery is refused says nothing about the jobs of an earlier one.
    const end = new TourJobEndRemoteActionBuilder(
      context,
      this.outbox,
      jobsOfVisit(jobs),
      branch,
      formActions,
    );
    // The departure is added only with a tour, without an active managed device on it, and with
    // the setting turned on. Otherwise the job end goes alone.
    if (!tour || tour.hasActiveManagedDevice || !context.isTrue('kezmc.tour.btrip-generation')) return [end];
    const { STOP_LEAVE } = TourTravelRemoteActionType;
    const services = { tourService, gpsTrackService };
    return [end, new TourTravelRemoteActionBuilder(context, services, STOP_LEAVE, tour, { id, branch })];
  }
}
