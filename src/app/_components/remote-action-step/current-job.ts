import { computed, inject, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Servicejob } from '../../_model/servicejob';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';

/** The job that the user is at, for a screen that asks about it. */
export function injectCurrentJob(): Signal<Servicejob | undefined> {
  const servicejobsService = inject(ServicejobsService);
  const state = toSignal(inject(ClientStateService).theState, { equal: () => false });
  return computed(() => servicejobsService.getServiceJobById(state()?.serviceJobId));
}
