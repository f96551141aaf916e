import { Injectable } from '@angular/core';
import { isDict, isValueSet, toText } from '../../../_util/functions/values';
import { ClientStateService } from '../../client-state/client-state.service';
import { ServicejobsService } from '../../servicejobs/servicejobs.service';
import { VisibilityRuleService } from '../visibility-rule.service';

/** The current job is of the type that the menu names. */
@Injectable({ providedIn: 'root' })
export class SjobTypeVisibilityService extends VisibilityRuleService {
  readonly name = 'sjobType';

  constructor(
    private readonly clientState: ClientStateService,
    private readonly servicejobsService: ServicejobsService,
  ) {
    super();
  }

  isVisible(params?: unknown): boolean {
    const job = this.servicejobsService.getServiceJobById(this.clientState.theState.value?.serviceJobId);
    const typeId = job?.servicejobtype?.id.kezId;
    const wanted = isDict(params) ? params['servicejobtypeid'] : undefined;
    // A number in the menu may be written as text.
    return isValueSet(typeId) && isValueSet(wanted) && toText(wanted) === toText(typeId);
  }
}
