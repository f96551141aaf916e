/*
 * Binds the abstract car services to their implementations, as aliases of the root instances
 * rather than as new ones.
 */
import { NgModule } from '@angular/core';
import { CarsDaoService } from './cars-dao.service';
import { CarsDbDaoService } from './cars-db-dao.service';
import { CarsZivadOervice } from './cars-zivad-oervice';
import { CarsService } from './cars.service';

@NgModule({
  providers: [
    { provide: CarsService, useExisting: CarsZivadOervice },
    { provide: CarsDaoService, useExisting: CarsDbDaoService },
  ],
})
export class CarsModule {}
