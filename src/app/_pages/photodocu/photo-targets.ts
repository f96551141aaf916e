import { Injectable } from '@angular/core';
import type { KEZObject } from '../../_model/kez-object';
import type { KEZObjectId } from '../../_model/kez-object-id';
import { BranchesService } from '../../_services/branches/branches.service';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { DeficiencyTicketsService } from '../../_services/deficiency-ticket/deficiency-tickets.service';
import { MaterialsService } from '../../_services/materials/materials.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';

type Find = (id: KEZObjectId | undefined) => KEZObject | undefined;

/** Finds what is photographed. Without an id it is what the user works on. */
@Injectable({ providedIn: 'root' })
export class PhotoTargets {
  private readonly finders: Readonly<Record<string, Find>> = {
    'kez/Branch': (id) => this.branches.getBranchById(id ?? this.state?.branchId),
    'kez/Material': (id) => this.materials.getMaterialById(id),
    'kez/DeficiencyTicket': () => this.tickets.getDeficiencyTicketById(this.state?.deficiencyTicketId),
  };

  constructor(
    private readonly clientState: ClientStateService,
    private readonly servicejobs: ServicejobsService,
    private readonly branches: BranchesService,
    private readonly materials: MaterialsService,
    private readonly tickets: DeficiencyTicketsService,
  ) {}

  /** Every type but those above stands for the job. */
  find(targetRef: string, id: KEZObjectId | undefined): KEZObject | undefined {
    const find = Object.hasOwn(this.finders, targetRef) ? this.finders[targetRef] : undefined;
    return find ? find(id) : this.servicejobs.getServiceJobById(id ?? this.state?.serviceJobId);
  }

  /** As it is by now: photos name a ticket by the id that it has only when the back end has taken it over. */
  renew(target: KEZObject): KEZObject {
    const ticket =
      target.id.objRef === 'kez/DeficiencyTicket' && this.tickets.getDeficiencyTicketById(target.id);
    return ticket || target;
  }

  private get state() {
    return this.clientState.theState.value;
  }
}
