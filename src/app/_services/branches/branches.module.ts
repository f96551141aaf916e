/*
 * Binds the abstract service and DAO of the branches to their implementations; `useExisting` keeps
 * token and class on one instance.
 */
import { NgModule } from '@angular/core';
import { BranchesDaoService } from './branches-dao.service';
import { BranchesDbDaoService } from './branches-db-dao.service';
import { BranchesZivadOervice } from './branches-zivad-oervice';
import { BranchesService } from './branches.service';

@NgModule({
  providers: [
    { provide: BranchesService, useExisting: BranchesZivadOervice },
    { provide: BranchesDaoService, useExisting: BranchesDbDaoService },
  ],
})
export class BranchesModule {}
