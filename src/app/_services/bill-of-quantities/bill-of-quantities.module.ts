/*
 * Binds the two abstract classes to their implementations. With `useExisting` each token leads to
 * the root instance of the class, so whoever injects the class itself sees the same list as
 * whoever injects the token.
 */
import { NgModule } from '@angular/core';
import { BillOfQuantitiesDaoService } from './bill-of-quantities-dao.service';
import { BillOfQuantitiesStorageDaoService } from './bill-of-quantities-storage-dao.service';
import { BillOfQuantitiesZivadOervice } from './bill-of-quantities-zivad-oervice';
import { BillOfQuantitiesService } from './bill-of-quantities.service';

@NgModule({
  providers: [
    { provide: BillOfQuantitiesService, useExisting: BillOfQuantitiesZivadOervice },
    { provide: BillOfQuantitiesDaoService, useExisting: BillOfQuantitiesStorageDaoService },
  ],
})
export class BillOfQuantitiesModule {}
