/*
 * Binds the abstract types for tour stops to their implementations. `useExisting` matters:
 * injecting either the abstract or the concrete class gives the same instance, and so the same
 * list of stops.
 */
import { NgModule } from '@angular/core';
import { TourStopsDaoService } from './tour-stops-dao.service';
import { TourStopsDbDaoService } from './tour-stops-db-dao.service';
import { TourStopsZivadOervice } from './tour-stops-zivad-oervice';
import { TourStopsService } from './tour-stops.service';

@NgModule({
  providers: [
    { provide: TourStopsService, useExisting: TourStopsZivadOervice },
    { provide: TourStopsDaoService, useExisting: TourStopsDbDaoService },
  ],
})
export class TourStopsModule {}
