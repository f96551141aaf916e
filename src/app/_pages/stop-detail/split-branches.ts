import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import type { TourStop } from '../../_model/tour-stop';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BranchesService } from '../../_services/branches/branches.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';
import { isValueSet, toText } from '../../_util/functions/values';

const SPLIT = 'kezmc.tourmode.deliveryfinish.split';

/** Tells about whom the forms of a stop are sent, where each customer gets a request of their own. */
@Injectable({ providedIn: 'root' })
export class SplitBranches {
  constructor(
    private readonly appParameterService: AppParameterService,
    private readonly branches: BranchesService,
    private readonly servicejobs: ServicejobsService,
  ) {}

  /**
   * Nothing when the forms are sent once, about the stop. A customer with several jobs is there several times; the stop
   * stands for one that the device does not know.
   * @throws when a job is missing or has no such customer
   */
  of(stop: TourStop): KEZObject[] | undefined {
    const parameters = this.appParameterService.appParameters$.value;
    if (!parameters?.getBooleanParameter(SPLIT, true)) return undefined;
    return this.idsOf(stop, toText(parameters[`${SPLIT}-branch`])).map(
      (id) => this.branches.getBranchById(id) ?? stop,
    );
  }

  private idsOf(stop: TourStop, kind: string): KEZObjectId[] {
    if (kind === 'branch') return stop.branchIds;
    if (kind !== 'recipientbranch' && kind !== 'customerbranch') return [];
    return stop.servicejobIds.map((jobId) => {
      const id = this.servicejobs.getServiceJobById(jobId)?.[kind]?.id;
      if (!isValueSet(id?.kezId)) throw new Error(`The job ${jobId.kezId} has no ${kind}`);
      return id;
    });
  }
}
