/*
 * Binds the abstract service and the storage token to their root instances. `useExisting` creates
 * no second instance, so users of either name share the same steps.
 */
import { NgModule } from '@angular/core';
import { ProcessStepsDaoService } from './process-steps-dao.service';
import { ProcessStepsStorageDaoService } from './process-steps-storage-dao.service';
import { ProcessStepsZivadOervice } from './process-steps-zivad-oervice';
import { ProcessStepsService } from './process-steps.service';

@NgModule({
  providers: [
    { provide: ProcessStepsService, useExisting: ProcessStepsZivadOervice },
    { provide: ProcessStepsDaoService, useExisting: ProcessStepsStorageDaoService },
  ],
})
export class ProcessStepsModule {}
