import { ActivityTypeSelectRemoteActionBuilderUIStep } from './ui-steps/activitytype-select.ui-step';
import { CarSelectRemoteActionBuilderUiStep } from './ui-steps/car-select-ra-step.ui-step';
import { EmpSelectRemoteActionBuilderUiStep } from './ui-steps/emp-select.ui-step';
import { ExecutedWorkRemoteActionBuilderUiStep } from './ui-steps/executed-work.ui-step';
import { JobSectionRemoteActionBuilderUiStep } from './ui-steps/jobsection-select-ra-step.ui-step';
import { KeywordSelectRemoteActionBuilderUIStep } from './ui-steps/keyword-select.ui-step';
import type { TimeCorrectionComponent } from '../../_components/remote-action-step/time-correction/time-correction.component';
import { TimeCorrectionRemoteActionBuilderUiStep } from './ui-steps/time-correction.ui-step';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { RemoteActionData } from '../../_model/remote-action';
import type { ClientStateService } from '../client-state/client-state.service';
import type { DbTarget } from '../persistence/db-target';
import type { InitialRemoteAction } from './generic-remote-action-builder';
import type { PageBuilderContext } from './page-builder-context';
import type { RemoteActionBuilderServiceStep } from './remote-action-builder-service-step';
import type { RemoteActionBuilderUiStep } from './remote-action-builder-ui-step';
import type { RemoteActionType } from './remote-action-type';
import { GpsRemoteActionBuilderServiceStep } from './steps/gps.service-step';
import { PlaceTypeRemoteActionBuilderServiceStep } from './steps/place-type.service-step';
import { ServicejobIdRemoteActionBuilderServiceStep } from './steps/servicejob-id.service-step';
import { TeamRemoteActionBuilderServiceStep } from './steps/team.service-step';

const JOB_SECTION_LEVELS = 4;

/** The request of a type as the wizard begins with it. */
export function initialRemoteAction({ endpoint, raShortLabel }: RemoteActionType): InitialRemoteAction {
  return {
    endpoint,
    data: {},
    cachable: true,
    fifo: true,
    shortLabel: raShortLabel,
    shortLabelTranslate: true,
  };
}

/** What users tell of the job that they interrupt or leave. */
export function jobReportSteps(context: PageBuilderContext): RemoteActionBuilderUiStep[] {
  const steps: RemoteActionBuilderUiStep[] = [];
  if (context.isTrue('kezmc.job.reportexecutedwork', true))
    steps.push(new ExecutedWorkRemoteActionBuilderUiStep());
  if (context.isSet('kezmc.job.reportactivitytype'))
    steps.push(new ActivityTypeSelectRemoteActionBuilderUIStep());
  if (context.isSet('kezmc.use.keyword')) steps.push(new KeywordSelectRemoteActionBuilderUIStep());
  return steps;
}

/**
 * The sections of the picked job, one screen for each level until the user is content with one.
 * @param code of the type whose parameter says whether that may be a section that is divided further
 */
export function jobSectionSteps(context: PageBuilderContext, code: string): RemoteActionBuilderUiStep[] {
  const parameter = `kezmc.remoteaction-step.jobsection-select.allow-branch-sections.${code}`;
  return Array.from(
    { length: JOB_SECTION_LEVELS },
    () =>
      new JobSectionRemoteActionBuilderUiStep(context.jobSectionsService, (screen, data) => {
        screen.allowBranchSelection = context.isTrue(parameter);
        screen.parentJobSectionId = idIn(data, 'curjsid');
        screen.sjobId = idIn(data, 'next_sjobid');
      }),
  );
}

/** @param configure for what only this type asks */
export function timeCorrectionStep(
  context: PageBuilderContext,
  { code, descriptionKey }: Pick<RemoteActionType, 'code' | 'descriptionKey'>,
  configure?: (screen: TimeCorrectionComponent) => void,
): RemoteActionBuilderUiStep {
  return new TimeCorrectionRemoteActionBuilderUiStep((screen) => {
    screen.descriptionKey = descriptionKey;
    screen.hideComment = context.isTrue(`kezmc.remoteaction-step.hidecomment.${code}`);
    configure?.(screen);
  });
}

/** An object id that one of the screens has given. */
export function idIn(data: RemoteActionData, key: string): KEZObjectId | undefined {
  return (data[key] ?? undefined) as KEZObjectId | undefined;
}

/** Reads the code of a car instead of showing the list, where the server wants it so. */
export function carStep(context: PageBuilderContext, allowPreselection: boolean): RemoteActionBuilderUiStep {
  return new CarSelectRemoteActionBuilderUiStep((screen) => {
    screen.useScanner = context.isTrue('kezmc.remoteaction-step.car-select.scanmode');
    screen.allowPreselection = allowPreselection;
  });
}

/** Whoever works alone picks nobody. */
export function employeeSteps(context: PageBuilderContext): RemoteActionBuilderUiStep[] {
  const isAsked =
    context.isTrue('kezmc.worktypeselect.showempselection', true) && !context.employeeService.onlyMeInTeam();
  return isAsked ? [new EmpSelectRemoteActionBuilderUiStep()] : [];
}

/** The car that the screens gave, for the next time. */
export async function rememberCar(
  state: ClientStateService,
  { curcarid }: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  if (curcarid) await state.setLastUsedCarId({ kezId: curcarid as number, objRef: 'kez/Car' }, within);
}

/** Whether the user drives, when a screen has asked for it. */
export async function rememberPassenger(
  state: ClientStateService,
  { dpflag }: RemoteActionData,
  within: DbTarget,
): Promise<void> {
  if (dpflag) await state.setIsPassenger(dpflag === 'dpp', within);
}

/** Who reports and where they are, as it ends nearly all requests of the wizard. */
export function teamAndPositionSteps(context: PageBuilderContext): RemoteActionBuilderServiceStep[] {
  return [
    new TeamRemoteActionBuilderServiceStep(context.employeeService, context.clientStateService),
    new GpsRemoteActionBuilderServiceStep(context),
  ];
}

/** @param leavesJob the user does not go on with the job afterwards */
export function currentJobStep(
  context: PageBuilderContext,
  leavesJob = false,
): RemoteActionBuilderServiceStep {
  return new ServicejobIdRemoteActionBuilderServiceStep(
    context.clientStateService,
    context.servicejobsService,
    leavesJob,
  );
}

export function currentPlaceStep(context: PageBuilderContext): RemoteActionBuilderServiceStep {
  return new PlaceTypeRemoteActionBuilderServiceStep(context.clientStateService);
}

/**
 * The job picked on a screen as the device knows it now: a download may have given it another id since. Nothing when
 * it is gone.
 */
export function findPickedJob(
  { servicejobsService, logger }: PageBuilderContext,
  data: RemoteActionData,
): KEZObjectId | undefined {
  const job = servicejobsService.getServiceJobById(idIn(data, 'next_sjobid'));
  if (job) return job.id;
  const number = data['next_sjob_secondarykey'];
  const sameNumber = number
    ? servicejobsService.servicejobs$.value.filter(
        ({ accountingnumber, appaccountingnumber }) =>
          accountingnumber === number || appaccountingnumber === number,
      )
    : [];
  if (sameNumber.length > 1)
    logger.warn('findPickedJob', 'Found multiple sjobs for skey take first one', number);
  if (!sameNumber[0]) logger.error('findPickedJob', 'Warning no secondary key sjob found', number);
  return sameNumber[0]?.id;
}
