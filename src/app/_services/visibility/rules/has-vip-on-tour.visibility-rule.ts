/*
 * Shows an entry when at least one stop of the current tour leads to a branch of a VIP type. The
 * path runs from the tour to its stops, their branch ids, the branch and finally its type.
 */
import { Injectable } from '@angular/core';
import { BranchTypesService } from '../../branch-types/branch-types.service';
import { BranchesService } from '../../branches/branches.service';
import { ClientStateService } from '../../client-state/client-state.service';
import { TourStopsService } from '../../tour-stop/tour-stops.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class HasVIPOnTourVisibilityService extends VisibilityRuleService {
  readonly name = 'hasVIPOnTour';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly tourStopsService: TourStopsService,
    private readonly branchesService: BranchesService,
    private readonly branchTypesService: BranchTypesService,
  ) {
    super();
  }

  isVisible(): boolean {
    const tourId = this.clientState.theState.value?.tourId;
    return this.tourStopsService
      .getTourStopsByTourId(tourId)
      .flatMap(({ branchIds }) => branchIds)
      .some((id) => {
        // A branch or type that cannot be found does not count as VIP, and the search goes on with
        // the next id.
        const branch = this.branchesService.getBranchById(id);
        return this.branchTypesService.getBranchTypeById(branch?.branchType?.id)?.isVip;
      });
  }
}
