/*
 * Binds the two abstract mask classes to their implementations. With useExisting both tokens lead
 * to the one root instance, so masks synced through the concrete class also reach those who inject
 * the abstract one.
 */
import { NgModule } from '@angular/core';
import { MaskDefinitionDaoService } from './mask-definition-dao.service';
import { MaskDefinitionStorageDaoService } from './mask-definition-storage-dao.service';
import { MaskDefinitionZivadOervice } from './mask-definition-zivad-oervice';
import { MaskDefinitionService } from './mask-definition.service';

@NgModule({
  providers: [
    { provide: MaskDefinitionService, useExisting: MaskDefinitionZivadOervice },
    { provide: MaskDefinitionDaoService, useExisting: MaskDefinitionStorageDaoService },
  ],
})
export class MaskDefinitionModule {}
