/*
 * Shows an entry while the current branch has at least one photo documentation file. The branch id
 * comes from the client state and is looked up in the external files on every call, so a change of
 * branch takes effect at the next evaluation.
 */
import { Injectable } from '@angular/core';
import { ClientStateService } from '../../client-state/client-state.service';
import { ExtFilesService } from '../../ext-files/ext-files.service';
import { VisibilityRuleService } from '../visibility-rule.service';

@Injectable({ providedIn: 'root' })
export class BranchHasPhotodocuPhotos extends VisibilityRuleService {
  readonly name = 'branchhasphotodocuphotos';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly extFilesService: ExtFilesService,
  ) {
    super();
  }

  isVisible(): boolean {
    const branchId = this.clientState.theState.value?.branchId;
    return this.extFilesService.getPhotoDocuExtFilesForId(branchId).length > 0;
  }
}
