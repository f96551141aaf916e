/*
 * Binds the abstract classes to their implementations. `useExisting` creates no second instance,
 * so whoever injects either class of a pair shares one `orderItems$`.
 */
import { NgModule } from '@angular/core';
import { OrderItemsDaoService } from './order-items-dao.service';
import { OrderItemsDbDaoService } from './order-items-db-dao.service';
import { OrderItemsZivadOervice } from './order-items-zivad-oervice';
import { OrderItemsService } from './order-items.service';

@NgModule({
  providers: [
    { provide: OrderItemsService, useExisting: OrderItemsZivadOervice },
    { provide: OrderItemsDaoService, useExisting: OrderItemsDbDaoService },
  ],
})
export class OrderItemsModule {}
