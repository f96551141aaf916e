/*
 * Binds the two abstract classes of the pin types to their implementations; `useExisting` hands
 * out the root instance, so either way of injecting gives the same object.
 */
import { NgModule } from '@angular/core';
import { PinTypesDaoService } from './pin-types-dao.service';
import { PinTypesDbDaoService } from './pin-types-db-dao.service';
import { PinTypesZivadOervice } from './pin-types-zivad-oervice';
import { PinTypesService } from './pin-types.service';

@NgModule({
  providers: [
    { provide: PinTypesService, useExisting: PinTypesZivadOervice },
    { provide: PinTypesDaoService, useExisting: PinTypesDbDaoService },
  ],
})
export class PinTypesModule {}
