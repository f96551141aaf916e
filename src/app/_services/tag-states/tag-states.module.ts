/*
 * Binds the abstract tag state tokens to their implementations. `useExisting` hands out the root
 * instance, so whoever injects either name shares one list and one lock.
 */
import { NgModule } from '@angular/core';
import { TagStatesDaoService } from './tag-states-dao.service';
import { TagStatesStorageDaoService } from './tag-states-storage-dao.service';
import { TagStatesZivadOervice } from './tag-states-zivad-oervice';
import { TagStatesService } from './tag-states.service';

@NgModule({
  providers: [
    { provide: TagStatesService, useExisting: TagStatesZivadOervice },
    { provide: TagStatesDaoService, useExisting: TagStatesStorageDaoService },
  ],
})
export class TagStatesModule {}
