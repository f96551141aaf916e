/*
 * Binds two service tokens to concrete classes by `useExisting`, so injecting either name gives
 * the same instance and both share its state.
 */
import { NgModule } from '@angular/core';
import { ExtFilesDaoService } from './ext-files-dao.service';
import { ExtFilesDbDaoService } from './ext-files-db-dao.service';
import { ExtFilesZivadOervice } from './ext-files-zivad-oervice';
import { ExtFilesService } from './ext-files.service';

@NgModule({
  providers: [
    { provide: ExtFilesService, useExisting: ExtFilesZivadOervice },
    { provide: ExtFilesDaoService, useExisting: ExtFilesDbDaoService },
  ],
})
export class ExtFilesModule {}
