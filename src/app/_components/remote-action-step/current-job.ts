import { inject, linkedSignal, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { Servicejob } from '../../_model/servicejob';
import { ClientStateService } from '../../_services/client-state/client-state.service';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';

/** The job that the user is at, for a screen that asks about it; stays when a download takes it away. */
export function injectCurrentJob(): Signal<Servicejob | undefined> {
  const servicejobsService = inject(ServicejobsService);
  const state = toSignal(inject(ClientStateService).theState, { equal: () => false });
  return linkedSignal<Servicejob | undefined, Servicejob | undefined>({
    source: () => servicejobsService.getServiceJobById(state()?.serviceJobId),
    computation: (job, previous) => job ?? previous?.value,
  });
}
