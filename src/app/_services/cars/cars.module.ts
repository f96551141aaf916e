import { NgModule } from '@angular/core';
import { CarsDaoService } from './cars-dao.service';
import { CarsDbDaoService } from './cars-db-dao.service';
import { CarsService } from './cars.service';
import { CarsZivadOervice } from './cars-zivad-oervice';

@NgModule({
  providers: [
    { provide: CarsService, useExisting: CarsZivadOervice },
    { provide: CarsDaoService, useExisting: CarsDbDaoService },
  ],
})
export class CarsModule {}
