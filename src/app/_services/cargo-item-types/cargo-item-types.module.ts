/*
 * Binds the abstract carrier type services to their implementations. With `useExisting` both
 * tokens lead to the one root instance, so whoever injects either class shares the same data.
 */
import { NgModule } from '@angular/core';
import { CargoItemTypesDaoService } from './cargo-item-types-dao.service';
import { CargoItemTypesDbDaoService } from './cargo-item-types-db-dao.service';
import { CargoItemTypesZivadOervice } from './cargo-item-types-zivad-oervice';
import { CargoItemTypesService } from './cargo-item-types.service';

@NgModule({
  providers: [
    { provide: CargoItemTypesService, useExisting: CargoItemTypesZivadOervice },
    { provide: CargoItemTypesDaoService, useExisting: CargoItemTypesDbDaoService },
  ],
})
export class CargoItemTypesModule {}
