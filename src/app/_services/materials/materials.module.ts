/*
 * Binds the abstract article classes to their implementations. With `useExisting` both names lead
 * to the same instance, so there is one catalogue and not two.
 */
import { NgModule } from '@angular/core';
import { MaterialsDaoService } from './materials-dao.service';
import { MaterialsDbDaoService } from './materials-db-dao.service';
import { MaterialsZivadOervice } from './materials-zivad-oervice';
import { MaterialsService } from './materials.service';

@NgModule({
  providers: [
    { provide: MaterialsService, useExisting: MaterialsZivadOervice },
    { provide: MaterialsDaoService, useExisting: MaterialsDbDaoService },
  ],
})
export class MaterialsModule {}
