/*
 * Gives the abstract service the existing root instance, so that both tokens share one list.
 */
import { NgModule } from '@angular/core';
import { EmpJobMappingsZivadOervice } from './emp-job-mappings-zivad-oervice';
import { EmpJobMappingsService } from './emp-job-mappings.service';

@NgModule({ providers: [{ provide: EmpJobMappingsService, useExisting: EmpJobMappingsZivadOervice }] })
export class EmpJobMappingsModule {}
