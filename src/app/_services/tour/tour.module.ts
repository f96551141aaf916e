/*
 * Binds the abstract types for tours to their implementations. Through `useExisting`, the abstract
 * and the concrete class share one instance and one list.
 */
import { NgModule } from '@angular/core';
import { TourDaoService } from './tour-dao.service';
import { TourDbDaoService } from './tour-db-dao.service';
import { TourZivadOervice } from './tour-zivad-oervice';
import { TourService } from './tour.service';

@NgModule({
  providers: [
    { provide: TourService, useExisting: TourZivadOervice },
    { provide: TourDaoService, useExisting: TourDbDaoService },
  ],
})
export class TourModule {}
