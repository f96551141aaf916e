import type { KEZObject } from '../../../_model/kez-object';
import type { RemoteAction } from '../../../_model/remote-action';
import { type Servicejob, ServicejobStatus } from '../../../_model/servicejob';
import type { RemoteActionService } from '../../remote-action/remote-action.service';
import type { PageBuilderContext } from '../page-builder-context';
import { currentPlaceStep, initialRemoteAction } from '../page-builder-parts';
import { RemoteActionType } from '../remote-action-type';
import { ServiceRemoteActionBuilder } from '../service-remote-action-builder';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';
import { NotDeliveredRemoteActionBuilderServiceStep } from '../steps/not-delivered.service-step';

const TOUR_JOB_END = new RemoteActionType('tourjobend', 'eotj', 'TOUR-JOB-END-REMOTEACTION');

/** Completes the deliveries of a stop. The forms that belong to it reach the server first. */
export class TourJobEndRemoteActionBuilder extends ServiceRemoteActionBuilder {
  /** @param dependentFormActions finished requests, in the order in which they are queued */
  constructor(
    context: PageBuilderContext,
    remoteActionService: RemoteActionService,
    jobs: readonly Servicejob[],
    branch: KEZObject | undefined,
    dependentFormActions: readonly RemoteAction[] = [],
  ) {
    super(
      context,
      {
        ...initialRemoteAction(TOUR_JOB_END),
        data: { jobidstr: jobs.map((job) => job.getKezId()).join(',') },
        ...(branch && { longLabel: branch.displayLabel }),
        longLabelTranslate: false,
      },
      [
        new NotDeliveredRemoteActionBuilderServiceStep(context.servicejobsService),
        currentPlaceStep(context),
        new GpsRemoteActionBuilderServiceStep(context),
      ],
      async (_data, _action, within) => {
        for (const action of dependentFormActions) await remoteActionService.sendRemoteAction(action, within);
        for (const { id } of jobs)
          await context.servicejobsService.updateStatusOfServicejob(
            id,
            ServicejobStatus.STATUS_FINISHED,
            within,
          );
      },
    );
  }
}
