import { OtherPlaceTextRemoteActionBuilderUiStep } from '../ui-steps/other-place-text.ui-step';
import { ServicejobSelectRemoteActionBuilderUIStep } from '../ui-steps/servicejob-select-ra-step.ui-step';
import type { PlaceType } from '../../../_model/place';
import type { RemoteActionData } from '../../../_model/remote-action';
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
import { ServicejobRemoteActionType } from './servicejob.remote-action-type';

const { START_OF_SERVICEJOB, END_OF_SERVICEJOB } = ServicejobRemoteActionType;

/** Begins a job, ends it, or goes on with another one. */
export class ServicejobRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(context: PageBuilderContext, type: ServicejobRemoteActionType) {
    super(context, initialRemoteAction(type), {
      pageTitle: type.pageTitle,
      uiSteps: [
        ...(type === START_OF_SERVICEJOB ? [] : jobReportSteps(context)),
        ...(type === END_OF_SERVICEJOB ? [] : nextJobSteps(context, type)),
        timeCorrectionStep(context, type),
      ],
      serviceSteps: [
        ...(type === START_OF_SERVICEJOB ? [] : [currentJobStep(context, true)]),
        currentPlaceStep(context),
        ...teamAndPositionSteps(context),
      ],
      postGenerateRemoteAction: (data, _action, within) => changeJob(context, data, within),
    });
  }
}

function nextJobSteps(
  context: PageBuilderContext,
  type: ServicejobRemoteActionType,
): RemoteActionBuilderUiStep[] {
  return [
    new ServicejobSelectRemoteActionBuilderUIStep((screen) => (screen.hideFinishedServicejobs = true)),
    new OtherPlaceTextRemoteActionBuilderUiStep(),
    ...jobSectionSteps(context, type.code),
  ];
}

async function changeJob(
  context: PageBuilderContext,
  data: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  const state = context.clientStateService;
  const place = data['pt_real'] as PlaceType | undefined;
  if (place) await state.updatePlace(place, data['destinationInfo'] as string | undefined, within);
  if (data['next_sjobid']) {
    const job = findPickedJob(context, data);
    if (job) await state.setServicejobId(job, within);
    await state.startServicejob(within);
  } else {
    const branch = idIn(data, 'next_branchid');
    if (branch) await state.enterBranch(branch, within);
    await state.stopServicejob(data['sjobfinish'] === true, within);
  }
  const section = idIn(data, 'curjsid');
  if (section) await state.setJobSectionId(section, within);
}
