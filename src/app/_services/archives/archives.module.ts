import { NgModule } from '@angular/core';
import { ArchivesDaoService } from './archives-dao.service';
import { ArchivesStorageDaoService } from './archives-storage-dao.service';
import { ArchivesService } from './archives.service';
import { ArchivesZivadOervice } from './archives-zivad-oervice';

@NgModule({
  providers: [
    { provide: ArchivesService, useExisting: ArchivesZivadOervice },
    { provide: ArchivesDaoService, useExisting: ArchivesStorageDaoService },
  ],
})
export class ArchivesModule {}
