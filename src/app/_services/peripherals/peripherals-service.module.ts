/*
 * Binds the two abstract classes to their implementations; useExisting hands out the one root
 * instance, so that both ways of injecting it share the same state.
 */
import { NgModule } from '@angular/core';
import { PeripheralsDaoService } from './peripherals-dao.service';
import { PeripheralsDbDaoService } from './peripherals-db-dao.service';
import { PeripheralsZivadOervice } from './peripherals-zivad-oervice';
import { PeripheralsService } from './peripherals.service';

@NgModule({
  providers: [
    { provide: PeripheralsService, useExisting: PeripheralsZivadOervice },
    { provide: PeripheralsDaoService, useExisting: PeripheralsDbDaoService },
  ],
})
export class PeripheralsServiceModule {}
