/*
 * Binds the abstract service and storage tokens of the tag template elements to their
 * implementations. With `useExisting`, users of the token and of the class share one instance, and
 * so one `tags$`.
 */
import { NgModule } from '@angular/core';
import { TagTemplatesElementsDaoService } from './tag-templates-elements-dao.service';
import { TagTemplatesElementsDbDaoService } from './tag-templates-elements-db-dao.service';
import { TagTemplatesElementsZivadOervice } from './tag-templates-elements-zivad-oervice';
import { TagTemplatesElementsService } from './tag-templates-elements.service';

@NgModule({
  providers: [
    { provide: TagTemplatesElementsService, useExisting: TagTemplatesElementsZivadOervice },
    { provide: TagTemplatesElementsDaoService, useExisting: TagTemplatesElementsDbDaoService },
  ],
})
export class TagTemplatesElementsModule {}
