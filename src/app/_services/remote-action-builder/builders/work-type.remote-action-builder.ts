/*
 * Assembles the request that changes the type of work, together with its screens and the matching
 * change of the device's state. Two optional constructor arguments decide between a given type,
 * the return to the usual one and a pick by the user; screens, texts and id follow from that.
 * Values go from the screens through generateRemoteAction into the builder's data, where the
 * callback after generation finds the picked type.
 */
import type { TranslateService } from '@ngx-translate/core';
import { WorktypeSelectRemoteActionBuilderUIStep } from '../ui-steps/worktype-select.ui-step';
import type { RemoteAction } from '../../../_model/remote-action';
import type { Worktype } from '../../../_model/worktype';
import type { WorktypesService } from '../../worktypes/worktypes.service';
import { GenericRemoteActionBuilder } from '../generic-remote-action-builder';
import type { PageBuilderContext } from '../page-builder-context';
import {
  currentJobStep,
  currentPlaceStep,
  employeeSteps,
  teamAndPositionSteps,
  timeCorrectionStep,
} from '../page-builder-parts';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';
import { GpsRemoteActionBuilderServiceStep } from '../steps/gps.service-step';

const TEXTS = 'WORKTYPE-REMOTEACTION';

interface Services {
  readonly worktypesService: WorktypesService;
  readonly translate: TranslateService;
}

/** Books the time from now on as another type of work: a given one, or the one that the user picks. */
export class WorkTypeRemoteActionBuilder extends GenericRemoteActionBuilder {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly services: Services,
    private readonly worktype?: Worktype,
    /** Back to the usual type of work. */
    private readonly endCurrentWorktype = false,
  ) {
    // These locals come from the constructor's parameters, because "this" may not be used before
    // super has returned.
    const state = context.clientStateService;
    const employees = employeeSteps(context);
    // Gives finished text, which is why the short label below is marked as not to be translated
    // again.
    const text = (name: string, worktypelabel?: string) =>
      services.translate.instant(`${TEXTS}.${name}`, { worktypelabel }) as string;
    super(
      context,
      {
        endpoint: 'changeworktype',
        data: {},
        cachable: true,
        fifo: true,
        shortLabel: text('RA.LABEL.SHORT', worktype?.displayLabel ?? text('DEFAULTWORKTYPELABEL')),
        shortLabelTranslate: false,
      },
      {
        pageTitle: `${TEXTS}.PAGE-TITLE`,
        uiSteps: [
          ...employees,
          ...(worktype || endCurrentWorktype ? [] : [new WorktypeSelectRemoteActionBuilderUIStep()]),
          timeCorrectionStep(context, { code: 'wtchange', descriptionKey: '' }, (screen) => {
            // Read when the screen is set up and not when the builder is made, so a title set
            // meanwhile through updateRemoteActionFields wins over the label of the given type.
            const label = this.customTitle() ?? worktype?.label ?? text('DEFAULTWORKTYPELABEL');
            screen.description = text('DESCRIPTION', label);
          }),
        ],
        serviceSteps: [
          currentPlaceStep(context),
          currentJobStep(context),
          // The request names employees only where the user could pick some.
          ...(employees.length
            ? teamAndPositionSteps(context)
            : [new GpsRemoteActionBuilderServiceStep(context)]),
        ],
        // Runs in changeDevice, after the data is complete. With the parameter off the request
        // still goes out, but the device's state stays as it is. A picked type is known only by
        // its number, so a wtid of 12 becomes an id with kezId 12 and objRef kez/WorkType.
        postGenerateRemoteAction: async ({ wtid }, _action, within) => {
          if (!context.isTrue('kezmc.worktypeselect.usecustomworktypestate')) return;
          if (endCurrentWorktype) await state.stopCustomWorkType(within);
          else
            await state.startCustomWorkType(
              worktype?.id ?? { kezId: wtid as number, objRef: 'kez/WorkType' },
              within,
            );
        },
      },
    );
  }

  override generateRemoteAction(dataValues: readonly RemoteActionDataValue[] = []): Promise<RemoteAction> {
    // Ending wins over a given type. With neither, nothing is appended and the wtid from the
    // screens stays.
    const worktype = this.endCurrentWorktype ? this.usualWorktype() : this.worktype;
    const values = worktype && [
      { key: 'wtid', value: worktype.id.kezId },
      { key: 'wtlabel', value: worktype.label },
    ];
    // The type goes last so that it replaces an entered value of the same key.
    return super.generateRemoteAction([...dataValues, ...(values ?? [])]);
  }

  /**
   * Looked up when the request is generated, so the job current at that moment decides: with one
   * the customer default applies, without one the general default.
   */
  private usualWorktype(): Worktype {
    const { worktypesService } = this.services;
    const isAtJob = this.context.clientStateService.theState.value?.serviceJobId;
    const worktype = isAtJob
      ? worktypesService.getDefaultCustomerWorktype()
      : worktypesService.getDefaultWorktype();
    // Thrown before the data is merged, so no request is built without a type to return to.
    if (!worktype)
      throw new Error(`The server has no type of work with the code ${isAtJob ? 'CLIENT' : 'COMMON'}`);
    return worktype;
  }
}
