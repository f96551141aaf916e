/*
 * Builds the action that tells which car the user is in and whether they drive. The pages ask for
 * the car, the driver, optionally a job, and the time. Once the action is generated, the answers
 * are also kept in the client state, and the car's label goes onto the action.
 */
import { DriverSelectRemoteActionBuilderUiStep } from '../ui-steps/driver-select.ui-step';
import { ServicejobSelectRemoteActionBuilderUIStep } from '../ui-steps/servicejob-select-ra-step.ui-step';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  carStep,
  initialRemoteAction,
  rememberCar,
  rememberPassenger,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import type { RemoteActionBuilderUiStep } from '../remote-action-builder-ui-step';
import { RemoteActionType } from '../remote-action-type';

const IDENTIFICATION = new RemoteActionType(
  'driverpassengeridentification',
  'dpidentification',
  'DP-IDENTIFICATION-REMOTEACTION',
);

/** Which car the user is in, and whether they drive it. */
export class DriverPassengerRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(context: PageBuilderContext) {
    const state = context.clientStateService;
    super(context, initialRemoteAction(IDENTIFICATION), {
      pageTitle: IDENTIFICATION.pageTitle,
      uiSteps: [
        carStep(context, context.isTrue('kezmc.dp-identification.preselectedcar', true)),
        new DriverSelectRemoteActionBuilderUiStep(),
        ...jobStep(context),
        timeCorrectionStep(context, IDENTIFICATION),
      ],
      serviceSteps: teamAndPositionSteps(context),
      // Both calls write to the same client state and target; awaiting each keeps them in order,
      // and a failure of the first stops the rest.
      postGenerateRemoteAction: async (data, action, within) => {
        await rememberCar(state, data, within);
        await rememberPassenger(state, data, within);
        const label = data['carlabel'];
        // A car labelled "Van 3" gives the long label "Van 3", which must not go through
        // translation. Without a label the action keeps the one it started with.
        if (label) Object.assign(action, { longLabel: label, longLabelTranslate: false });
      },
    });
  }
}

/**
 * Returns a list so that the caller can spread it: empty when the setting is off, else one step
 * whose answer is sent as "undertakenforservicejob".
 */
function jobStep(context: PageBuilderContext): RemoteActionBuilderUiStep[] {
  if (!context.isTrue('kezmc.dpidentification.select-servicejob')) return [];
  return [
    new ServicejobSelectRemoteActionBuilderUIStep(
      (screen) => (screen.requestParamName = 'undertakenforservicejob'),
    ),
  ];
}
