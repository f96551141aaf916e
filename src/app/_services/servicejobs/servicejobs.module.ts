import { NgModule } from '@angular/core';
import { ServicejobsZivadOervice } from './servicejobs-zivad-oervice';
import { ServicejobsService } from './servicejobs.service';

@NgModule({ providers: [{ provide: ServicejobsService, useExisting: ServicejobsZivadOervice }] })
export class ServicejobsModule {}
