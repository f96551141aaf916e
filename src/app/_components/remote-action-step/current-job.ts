import { inject, linkedSignal, Signal } from '@angular/core';
import type { Servicejob } from '../../_model/servicejob';
import { injectClientState } from '../../_services/client-state/inject-client-state';
import { ServicejobsService } from '../../_services/servicejobs/servicejobs.service';

/** The job that the user is at, for a screen that asks about it; stays when a download takes it away. */
export function injectCurrentJob(): Signal<Servicejob | undefined> {
  const servicejobsService = inject(ServicejobsService);
  const state = injectClientState();
  return linkedSignal<Servicejob | undefined, Servicejob | undefined>({
    source: () => servicejobsService.getServiceJobById(state()?.serviceJobId),
    computation: (job, previous) => job ?? previous?.value,
  });
}
