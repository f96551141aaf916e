/*
 * Builds the wizard and the request for six changes of the working day, and makes the same change
 * on the device. The constructor picks the screens from the app parameters and the state at that
 * moment. What the screens and service steps put into the data is read again by
 * changeWorkingState, which runs when the request is queued. All writes to the state take the same
 * database target, so they belong to the transaction of the request.
 */
import { DriverSelectRemoteActionBuilderUiStep } from '../ui-steps/driver-select.ui-step';
import { OtherPlaceTextRemoteActionBuilderUiStep } from '../ui-steps/other-place-text.ui-step';
import { OvernightStayRemoteActionBuilderUiStep } from '../ui-steps/overnight-stay.ui-step';
import { ServicejobSelectRemoteActionBuilderUIStep } from '../ui-steps/servicejob-select-ra-step.ui-step';
import { TeamConfirmationRemoteActionBuilderUiStep } from '../ui-steps/team-confirmation.ui-step';
import type { TimeCorrectionComponent } from '../../../_components/remote-action-step/time-correction/time-correction.component';
import { SystemState } from '../../../_model/client-state';
import type { PlaceType } from '../../../_model/place';
import type { RemoteActionData } from '../../../_model/remote-action';
import { convertStringBool } from '../../../_util/functions/convert-string-bool';
import type { ClientStateService } from '../../client-state/client-state.service';
import type { DbTarget } from '../../persistence/db-target';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  carStep,
  currentJobStep,
  currentPlaceStep,
  findPickedJob,
  idIn,
  initialRemoteAction,
  jobReportSteps,
  jobSectionSteps,
  rememberCar,
  rememberPassenger,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import type { RemoteActionBuilderUiStep } from '../remote-action-builder-ui-step';
import { WorkingTimeRemoteActionType } from './working-time.remote-action-type';

/**
 * The types are single instances, so comparing them by identity is enough here and in the switch.
 */
const { START_OF_WORK, END_OF_WORK, START_OF_PAUSE, END_OF_PAUSE, START_OF_WAIT, END_OF_WAIT } =
  WorkingTimeRemoteActionType;

/** Start and end of work, of breaks and of waiting. */
export class WorkingTimeRemoteActionBuilder extends GenericRemoteActionBuilder {
  /**
   * The time correction stands last and is therefore shown even when the other lists are empty,
   * since the base class shows its last screen without asking isVisible. Only the end of work
   * tells the job step that the user leaves the job.
   */
  constructor(context: PageBuilderContext, type: WorkingTimeRemoteActionType) {
    super(context, initialRemoteAction(type), {
      pageTitle: type.pageTitle,
      uiSteps: [
        ...(type === START_OF_WORK ? startOfWorkSteps(context) : interruptionSteps(context, type)),
        timeCorrectionStep(context, type, (screen) => askAboutDay(context, type, screen)),
      ],
      serviceSteps: [
        currentJobStep(context, type === END_OF_WORK),
        currentPlaceStep(context),
        ...teamAndPositionSteps(context),
      ],
      postGenerateRemoteAction: (data, _action, within) => changeWorkingState(context, type, data, within),
    });
  }
}

/**
 * The order matters: the section screens read next_sjobid from the data, so the screen that picks
 * the job has to come before them.
 */
function startOfWorkSteps(context: PageBuilderContext): RemoteActionBuilderUiStep[] {
  const steps: RemoteActionBuilderUiStep[] = [];
  const state = context.clientStateService.theState.value;
  // When trips close with work, an open trip neither allows a preselected place nor leads to the
  // question about the night.
  const endsTripsWithWork = context.isTrueOrOne('kezmc.force.trip.close.on.eow');
  // One allowed kind of place is enough to bring up the place screen.
  const mayNamePlace = ['homeplace', 'otherplace', 'workplace'].some((place) =>
    context.isSet(`kezmc.workstart.allow.${place}`),
  );

  if (context.isSet('kezmc.workstart.useteamconfirmation'))
    steps.push(new TeamConfirmationRemoteActionBuilderUiStep());
  // Left out only when the app is object based and no place may be named. With objectbased true
  // and homeplace allowed, the screen appears but hides its jobs.
  if (!context.isSet('kezmc.objectbased') || mayNamePlace)
    steps.push(
      new ServicejobSelectRemoteActionBuilderUIStep((screen) => {
        screen.showPlacetypes = true;
        // Jobs are offered unless a parameter says otherwise, as allow.servicejobs counts as true
        // when absent.
        screen.hideServicejobs =
          context.isTrue('kezmc.objectbased') || !context.isTrue('kezmc.workstart.allow.servicejobs', true);
        screen.hideFinishedServicejobs = true;
        screen.allowPreselection =
          context.isSet('kezmc.force.lastknownlocation.preselected') ||
          (!endsTripsWithWork && state?.activeBtrip === true);
      }),
      new OtherPlaceTextRemoteActionBuilderUiStep(),
      ...jobSectionSteps(context, 'sow'),
    );
  if (context.isTrue('kezmc.workstart.usecarselection'))
    steps.push(carStep(context, context.isTrue('kezmc.workstart.preselectedcar', true)));
  if (context.isTrue('kezmc.workstart.usedriverflag'))
    steps.push(new DriverSelectRemoteActionBuilderUiStep());
  // Needs both a last known place and a trip still active; without a state the first comparison
  // already fails.
  const mayHaveStayedOvernight =
    !endsTripsWithWork && state?.lastKnownPlace !== undefined && state.activeBtrip === true;
  if (mayHaveStayedOvernight && context.isTrueOrOne('kezmc.tripgen.overnightstaywithoutreceipt'))
    steps.push(new OvernightStayRemoteActionBuilderUiStep());
  return steps;
}

/** Whoever stops working on a job tells what has been done. */
function interruptionSteps(
  context: PageBuilderContext,
  type: WorkingTimeRemoteActionType,
): RemoteActionBuilderUiStep[] {
  const state = context.clientStateService.theState.value;
  // Going back to work after a break or waiting leaves nothing to report, and neither does a user
  // without a current job.
  if (type === END_OF_PAUSE || type === END_OF_WAIT || !state?.serviceJobId) return [];
  // During a break or waiting the job is already interrupted, so ending work from there does not
  // ask for the report again.
  const isInterrupted = [SystemState.PAUSESTARTED, SystemState.WAITSTARTED].includes(state.getSystemState());
  return isInterrupted ? [] : jobReportSteps(context);
}

/**
 * Runs when the time correction screen is set up. The type's code completes the parameter name:
 * for sow the home office box depends on kezmc.remoteaction-step.showhomeofficeday.sow. Breaks and
 * waiting change nothing on the screen.
 */
function askAboutDay(
  context: PageBuilderContext,
  type: WorkingTimeRemoteActionType,
  screen: TimeCorrectionComponent,
): void {
  const isOn = (name: string) => context.isTrue(`kezmc.remoteaction-step.${name}`);
  if (type === START_OF_WORK || type === END_OF_WORK)
    screen.showHomeOfficeCheckbox = isOn(`showhomeofficeday.${type.code}`);
  if (type === START_OF_WORK) screen.showLastNightWasExternalStay = isOn('externalstayonwtd.sow');
  if (type !== END_OF_WORK) return;
  screen.showComingNightHasExternalStay = isOn('externalstayonwtd.eow');
  const isPassenger = context.clientStateService.theState.value?.isPassenger;
  // The questions about the end of the ride need a passenger and the general switch; the two
  // parameters below then turn them on separately.
  if (!isPassenger || !isOn('passenger-trip-end.show-on-eow')) return;
  screen.showDPEnd = isOn('passenger-trip-end.allow-end');
  screen.showDPEot = isOn('passenger-trip-end.allow-eot');
}

/**
 * Each case returns its promise, so changeDevice waits for the writes before it finishes.
 */
async function changeWorkingState(
  context: PageBuilderContext,
  type: WorkingTimeRemoteActionType,
  data: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  const state = context.clientStateService;
  switch (type) {
    case START_OF_WORK:
      return startWork(context, data, within);
    case END_OF_WORK:
      return endWork(state, data, within);
    case START_OF_PAUSE:
      return state.startPause(within);
    case END_OF_PAUSE:
      return state.stopPause(within);
    case START_OF_WAIT:
      return state.startWait(within);
    case END_OF_WAIT:
      return state.stopWait(within);
  }
}

async function startWork(
  context: PageBuilderContext,
  data: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  const state = context.clientStateService;
  const place = data['selected_pt'] as PlaceType | undefined;
  // Where the user was at another place before, "destinationInfo" tells of that one by now.
  const placeText = data['next_destinationInfo'] ?? data['destinationInfo'];
  // Without a picked place the known one stays.
  if (place) await state.updatePlace(place, placeText as string | undefined, within);
  await state.startWorking(within);
  if (data['next_sjobid']) {
    // Looks the job up again by id and then by its number, since the id in the data may be
    // outdated.
    const job = findPickedJob(context, data);
    // Without the job on the device the user is at work, and can start it as soon as it is there.
    if (job) {
      // The job must be set first, because startServicejob is not told which one to start.
      await state.setServicejobId(job, within);
      await state.startServicejob(within);
    }
  }
  // Each section screen takes the previous curjsid as its parent, so the value left here is the
  // last one picked.
  if (data['curjsid']) await state.setJobSectionId(idIn(data, 'curjsid'), within);
  await rememberCar(state, data, within);
  await markHomeOffice(state, data, within);
  if (data['stayedexternal'] === true) await state.setLastDayExternalStay(true, within);
  // A dpflag of dpp makes the user a passenger, another value a driver, and a missing one changes
  // nothing.
  await rememberPassenger(state, data, within);
}

async function endWork(state: ClientStateService, data: RemoteActionData, within: DbTarget): Promise<void> {
  // Either key is enough to show that a job was current. Without sjobfinish it is stopped as not
  // finished.
  if (data['sjobid'] || data['sjobkey']) await state.stopServicejob(Boolean(data['sjobfinish']), within);
  await markHomeOffice(state, data, within);
  if (data['willstayedexternal'] === true) await state.setCurrentDayExternalStay(true, within);
  // Comes last, after the job is stopped and the marks for the current day are written.
  await state.stopWorking(within);
}

/** A clear box leaves a day alone that was reported as home office before. */
async function markHomeOffice(
  state: ClientStateService,
  data: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  // Called at the start and at the end of work, since the box may be shown at both.
  if (convertStringBool(data['ishomeofficeday'])) await state.setCurrentDayIsHomeOffice(true, within);
}
