/*
 * Binds the abstract service and DAO of the branch types to their implementations, with
 * `useExisting` so that token and class give one and the same instance.
 */
import { NgModule } from '@angular/core';
import { BranchTypesDaoService } from './branch-types-dao.service';
import { BranchTypesDbDaoService } from './branch-types-db-dao.service';
import { BranchTypesZivadOervice } from './branch-types-zivad-oervice';
import { BranchTypesService } from './branch-types.service';

@NgModule({
  providers: [
    { provide: BranchTypesService, useExisting: BranchTypesZivadOervice },
    { provide: BranchTypesDaoService, useExisting: BranchTypesDbDaoService },
  ],
})
export class BranchTypesModule {}
