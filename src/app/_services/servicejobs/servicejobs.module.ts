/*
 * Binds the abstract job service and DAO to their concrete classes. With `useExisting` both tokens
 * give the same instance, so there is only one list of jobs.
 */
import { NgModule } from '@angular/core';
import { ServicejobsDaoService } from './servicejobs-dao.service';
import { ServicejobsDbDaoService } from './servicejobs-db-dao.service';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';
import { ServicejobsService } from './servicejobs.service';

@NgModule({
  providers: [
    { provide: ServicejobsService, useExisting: ServicejobsZivadOervice },
    { provide: ServicejobsDaoService, useExisting: ServicejobsDbDaoService },
  ],
})
export class ServicejobsModule {}
