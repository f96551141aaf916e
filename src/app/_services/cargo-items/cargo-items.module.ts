/*
 * Binds the abstract load carrier services to their implementations. `useExisting` avoids second
 * instances, which would each hold a list of their own.
 */
import { NgModule } from '@angular/core';
import { CargoItemsDaoService } from './cargo-items-dao.service';
import { CargoItemsDbDaoService } from './cargo-items-db-dao.service';
import { CargoItemsZivadOervice } from './cargo-items-zivad-oervice';
import { CargoItemsService } from './cargo-items.service';

@NgModule({
  providers: [
    { provide: CargoItemsService, useExisting: CargoItemsZivadOervice },
    { provide: CargoItemsDaoService, useExisting: CargoItemsDbDaoService },
  ],
})
export class CargoItemsModule {}
