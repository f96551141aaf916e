/*
 * Builds the action for the start or end of a driver's break. The given type supplies endpoint,
 * title and state change, so one builder serves every kind of break without a case for each.
 */
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  employeeSteps,
  initialRemoteAction,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import type { BusinessTripEventRemoteActionType } from './business-trip-event.remote-action-type';

/** The breaks that drivers must take. */
export class BusinessTripEventRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(context: PageBuilderContext, type: BusinessTripEventRemoteActionType) {
    super(context, initialRemoteAction(type), {
      pageTitle: type.pageTitle,
      uiSteps: [...employeeSteps(context), timeCorrectionStep(context, type)],
      serviceSteps: teamAndPositionSteps(context),
      // Passes the database target on, so that the state change is written where the caller wants
      // it.
      postGenerateRemoteAction: (_data, _action, within) =>
        type.changeState(context.clientStateService, within),
    });
  }
}
