import { Injectable } from '@angular/core';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TourStop } from '../../_model/tour-stop';
import { toText } from '../../_util/functions/values';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { ServicejobsService } from '../servicejobs/servicejobs.service';

const TARGET_BRANCH = 'kezmc.photodoc.tourstop.target-branch';

/** Photos of a tour stop belong to its customers: the company decides to which of them. */
@Injectable({ providedIn: 'root' })
export class PhotographedBranchesService {
  constructor(
    private readonly servicejobs: ServicejobsService,
    private readonly appParameterService: AppParameterService,
  ) {}

  /** Each once, in the order of the stop. */
  idsFor({ branchIds, servicejobIds }: TourStop): KEZObjectId[] {
    const jobs = servicejobIds.map((id) => this.servicejobs.getServiceJobById(id));
    const choices: Record<string, (KEZObjectId | undefined)[] | undefined> = {
      branch: branchIds,
      recipientbranch: jobs.map((job) => job?.recipientbranch?.id),
      customerbranch: jobs.map((job) => job?.customerbranch?.id),
    };
    // There are no parameters for a moment while they are downloaded anew.
    const choice =
      toText(this.appParameterService.appParameters$.value?.[TARGET_BRANCH]) || 'recipientbranch';
    const ids = (choices[choice] ?? []).filter((id) => id !== undefined);
    return [...new Map(ids.map((id) => [id.kezId, id])).values()];
  }
}
