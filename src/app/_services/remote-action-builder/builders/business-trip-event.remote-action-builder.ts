import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  employeeSteps,
  initialRemoteAction,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';
import type { BusinessTripEventRemoteActionType } from './business-trip-event.remote-action-type';

/** The breaks that drivers must take. */
export class BusinessTripEventRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(context: PageBuilderContext, type: BusinessTripEventRemoteActionType) {
    const employees = employeeSteps(context);
    super(context, initialRemoteAction(type), {
      pageTitle: type.pageTitle,
      uiSteps: [...employees, timeCorrectionStep(context, type)],
      // Whoever has picked the people means these.
      serviceSteps: employees.length
        ? [new GpsRemoteActionBuilderServiceStep(context.locationService, context.logger)]
        : teamAndPositionSteps(context),
      postGenerateRemoteAction: () => type.changeState(context.clientStateService),
    });
  }
}
