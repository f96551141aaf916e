/*
 * Binds the abstract service and the abstract DAO to their implementations. With useExisting, both
 * the token and the class lead to one instance; useClass would create a second one with a list of
 * its own, which a reset through the class would not reach.
 */
import { NgModule } from '@angular/core';
import { RequiredUserActionsDaoService } from './required-user-actions-dao.service';
import { RequiredUserActionsStorageDaoService } from './required-user-actions-storage-dao.service';
import { RequiredUserActionsZivadOervice } from './required-user-actions-zivad-oervice';
import { RequiredUserActionsService } from './required-user-actions.service';

@NgModule({
  providers: [
    { provide: RequiredUserActionsService, useExisting: RequiredUserActionsZivadOervice },
    { provide: RequiredUserActionsDaoService, useExisting: RequiredUserActionsStorageDaoService },
  ],
})
export class RequiredUserActionsModule {}
