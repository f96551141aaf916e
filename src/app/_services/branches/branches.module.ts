import { NgModule } from '@angular/core';
import { BranchesDaoService } from './branches-dao.service';
import { BranchesDbDaoService } from './branches-db-dao.service';
import { BranchesService } from './branches.service';
import { BranchesZivadOervice } from './branches-zivad-oervice';

@NgModule({
  providers: [
    { provide: BranchesService, useExisting: BranchesZivadOervice },
    { provide: BranchesDaoService, useExisting: BranchesDbDaoService },
  ],
})
export class BranchesModule {}
