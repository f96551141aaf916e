import { DriverSelectRemoteActionBuilderUiStep } from '../ui-steps/driver-select.ui-step';
import { KmSelectRemoteActionBuilderUiStep } from '../ui-steps/km-select.ui-step';
import { OtherPlaceTextRemoteActionBuilderUiStep } from '../ui-steps/other-place-text.ui-step';
import { PaidMealsSelectRemoteActionBuilderUiStep } from '../ui-steps/paid-meals-select.ui-step';
import { ServicejobSelectRemoteActionBuilderUIStep } from '../ui-steps/servicejob-select-ra-step.ui-step';
import type { DpFlag } from '../../../_model/client-state';
import { isBaseOfTrips, Place, type PlaceType } from '../../../_model/place';
import type { RemoteAction, RemoteActionData } from '../../../_model/remote-action';
import type { BranchesService } from '../../branches/branches.service';
import type { DbTarget } from '../../persistence/db-target';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  currentJobStep,
  currentPlaceStep,
  findPickedJob,
  idIn,
  initialRemoteAction,
  jobReportSteps,
  jobSectionSteps,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import type { RemoteActionBuilderUiStep } from '../remote-action-builder-ui-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { TargetServicejobIdRemoteActionBuilderServiceStep } from '../steps/target-servicejob-id.service-step';
import { TravelRemoteActionType } from './travel.remote-action-type';

const { DEPART, ARRIVE } = TravelRemoteActionType;

/** Departure to a job, a customer or another place, and the arrival there. */
export class TravelRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly branchesService: BranchesService,
    type: TravelRemoteActionType,
    /** Departure: customers can be the target, too. */
    allowGPTarget = false,
  ) {
    const hasJob = Boolean(context.clientStateService.theState.value?.serviceJobId);
    super(context, initialRemoteAction(type), {
      pageTitle: type.pageTitle,
      uiSteps: [
        ...(type === DEPART ? departureSteps(context, allowGPTarget) : arrivalSteps(context)),
        timeCorrectionStep(context, type),
      ],
      serviceSteps: [
        type === ARRIVE
          ? new TargetServicejobIdRemoteActionBuilderServiceStep(context, branchesService)
          : hasJob
            ? currentJobStep(context, true)
            : currentPlaceStep(context),
        ...teamAndPositionSteps(context),
      ],
      postGenerateRemoteAction: async (data, _action, within) => {
        const state = context.clientStateService;
        if (data['dpflag']) await state.setDpFlag(data['dpflag'] as DpFlag, within);
        if (type === DEPART) await depart(context, data, within);
        else await state.stopTravel(within);
      },
    });
  }

  override async generateRemoteAction(
    dataValues: readonly RemoteActionDataValue[] = [],
  ): Promise<RemoteAction> {
    const action = await super.generateRemoteAction(dataValues);
    const data = this.getRemoteActionData();
    const label = this.targetLabel(data);
    if (label !== undefined) Object.assign(data, { longLabel: label, longLabelTranslate: false });
    return action;
  }

  private targetLabel(data: RemoteActionData): string | undefined {
    const job = this.context.servicejobsService.getServiceJobById(idIn(data, 'next_sjobid'));
    if (job) return job.label;
    const branch = this.branchesService.getBranchById(idIn(data, 'next_branchid'));
    if (branch) return branch.displayLabel;
    const placeType = data['selected_pt'] as PlaceType | undefined;
    return placeType ? new Place({ placeType }).title : undefined;
  }
}

function departureSteps(context: PageBuilderContext, allowGPTarget: boolean): RemoteActionBuilderUiStep[] {
  const state = context.clientStateService.theState.value;
  const hasJob = Boolean(state?.serviceJobId);
  const steps: RemoteActionBuilderUiStep[] = [
    ...(hasJob ? jobReportSteps(context) : []),
    new ServicejobSelectRemoteActionBuilderUIStep((screen) => {
      screen.showPlacetypes = true;
      screen.allowGpTarget = screen.isTravelSelector = allowGPTarget;
    }),
    new OtherPlaceTextRemoteActionBuilderUiStep(),
    // The parameter of the start of work holds here, too.
    ...jobSectionSteps(context, 'sow'),
  ];
  if (!isBaseOfTrips(state?.place)) return steps;
  if (!hasJob && context.isTrueOrOne('kezmc.tripgen.usedriverflag'))
    steps.push(new DriverSelectRemoteActionBuilderUiStep());
  if (context.isSet('kezmc.tripgen.submitkm') && state?.dpFlag !== 'dpp')
    steps.push(new KmSelectRemoteActionBuilderUiStep((screen) => (screen.isDepart = true)));
  return steps;
}

function arrivalSteps(context: PageBuilderContext): RemoteActionBuilderUiStep[] {
  const state = context.clientStateService.theState.value;
  const steps: RemoteActionBuilderUiStep[] = [];
  const returnsToBase = !state?.targetServiceJobId && isBaseOfTrips(state?.targetPlace);
  if (returnsToBase && context.isTrueOrOne('kezmc.tripgen.submitpaidmeals'))
    steps.push(new PaidMealsSelectRemoteActionBuilderUiStep());
  if (context.isTrueOrOne('kezmc.tripgen.submitkm') && state?.dpFlag !== 'dpp')
    steps.push(new KmSelectRemoteActionBuilderUiStep((screen) => (screen.isArrive = true)));
  return steps;
}

async function depart(context: PageBuilderContext, data: RemoteActionData, within: DbTarget): Promise<void> {
  const state = context.clientStateService;
  const branch = idIn(data, 'next_branchid');
  const placeType = data['next_pt'] as PlaceType | undefined;
  if (data['next_sjobid']) {
    const job = findPickedJob(context, data);
    if (job) await state.startTravel(job, undefined, undefined, within);
  } else if (branch) await state.startTravel(undefined, undefined, branch, within);
  else if (placeType) {
    const otherText = data['next_destinationInfo'] as string | undefined;
    const place = new Place({ placeType, ...(otherText && { otherText }) });
    await state.startTravel(undefined, place, undefined, within);
  }
  const section = idIn(data, 'curjsid');
  if (section) await state.setJobSectionId(section, within);
}
