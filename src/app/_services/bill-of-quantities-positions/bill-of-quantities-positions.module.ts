/*
 * Binds the two abstract classes, for the service and for its data access, to their
 * implementations. Both use useExisting, so injecting the abstract or the concrete class yields
 * the same instance and the same data.
 */
import { NgModule } from '@angular/core';
import { BillOfQuantitiesDbDaoService } from './bill-of-quantities-db-dao.service';
import { BillOfQuantitiesPositionsDaoService } from './bill-of-quantities-positions-dao.service';
import { BillOfQuantitiesPositionsZivadOervice } from './bill-of-quantities-positions-zivad-oervice';
import { BillOfQuantitiesPositionsService } from './bill-of-quantities-positions.service';

@NgModule({
  providers: [
    { provide: BillOfQuantitiesPositionsService, useExisting: BillOfQuantitiesPositionsZivadOervice },
    { provide: BillOfQuantitiesPositionsDaoService, useExisting: BillOfQuantitiesDbDaoService },
  ],
})
export class BillOfQuantitiesPositionsModule {}
