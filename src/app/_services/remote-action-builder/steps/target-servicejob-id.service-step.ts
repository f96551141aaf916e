import type { KEZObjectId } from '../../../_model/kez-object-id';
import { Place } from '../../../_model/place';
import type { BranchesService } from '../../branches/branches.service';
import type { PageBuilderContext } from '../page-builder-context';
import type { RemoteActionBuilderServiceStep } from '../remote-action-builder-service-step';
import type { RemoteActionDataValue } from '../../../_model/remote-action-data-value';

/** Where the trip under way leads. A target that the device lacks since its departure is named by its id alone. */
export class TargetServicejobIdRemoteActionBuilderServiceStep implements RemoteActionBuilderServiceStep {
  constructor(
    private readonly context: PageBuilderContext,
    private readonly branchesService: BranchesService,
  ) {}

  async getDataValues(): Promise<RemoteActionDataValue[]> {
    const state = this.context.clientStateService.theState.value;
    if (state?.targetServiceJobId) return this.describeJob(state.targetServiceJobId);
    if (state?.targetBranchId) return this.describeBranch(state.targetBranchId);
    return state?.targetPlace ? new Place(state.targetPlace).generateRemoteActionDataValues() : [];
  }

  private describeJob(id: KEZObjectId): RemoteActionDataValue[] {
    const job = this.context.servicejobsService.getServiceJobById(id);
    if (id.kezId) return [{ key: 'sjobid', value: id.kezId }, ...labelled(job?.label)];
    const number = job?.getSecondaryKey();
    return [
      { key: 'sjobkey', value: number },
      { key: 'skey', value: number },
      { key: 'sobjref', value: id.objRef },
      { key: 'objRef', value: id.objRef },
      ...labelled(job?.label),
    ];
  }

  private describeBranch(id: KEZObjectId): RemoteActionDataValue[] {
    if (id.kezId)
      return [
        { key: 'branchid', value: id.kezId },
        ...labelled(this.branchesService.getBranchById(id)?.displayLabel),
      ];
    this.context.logger.error(
      'TargetServicejobIdRemoteActionBuilderServiceStep',
      '- local branches not supported yet',
    );
    return [];
  }
}

function labelled(label: string | undefined): RemoteActionDataValue[] {
  if (label === undefined) return [];
  return [
    { key: 'longLabel', value: label },
    { key: 'longLabelTranslate', value: false },
  ];
}
