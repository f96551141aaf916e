/*
 * Binds the abstract worktypes service and its DAO to concrete classes; `useExisting` makes both
 * tokens yield the instance that the class itself gives, not a second one with its own list.
 */
import { NgModule } from '@angular/core';
import { WorktypesDaoService } from './worktypes-dao.service';
import { WorktypesStorageDaoService } from './worktypes-storage-dao.service';
import { WorktypesZivadOervice } from './worktypes-zivad-oervice';
import { WorktypesService } from './worktypes.service';

@NgModule({
  providers: [
    { provide: WorktypesService, useExisting: WorktypesZivadOervice },
    { provide: WorktypesDaoService, useExisting: WorktypesStorageDaoService },
  ],
})
export class WorktypesModule {}
