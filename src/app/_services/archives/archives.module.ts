/*
 * Binds the abstract archives service and its DAO to their implementations; useExisting keeps one
 * instance behind both tokens, so the archives are held once.
 */
import { NgModule } from '@angular/core';
import { ArchivesDaoService } from './archives-dao.service';
import { ArchivesStorageDaoService } from './archives-storage-dao.service';
import { ArchivesZivadOervice } from './archives-zivad-oervice';
import { ArchivesService } from './archives.service';

@NgModule({
  providers: [
    { provide: ArchivesService, useExisting: ArchivesZivadOervice },
    { provide: ArchivesDaoService, useExisting: ArchivesStorageDaoService },
  ],
})
export class ArchivesModule {}
