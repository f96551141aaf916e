/*
 * Binds the abstract service and storage tokens of the tag templates to their implementations,
 * `useExisting` giving the one root instance under either name.
 */
import { NgModule } from '@angular/core';
import { TagTemplatesDaoService } from './tag-templates-dao.service';
import { TagTemplatesDbDaoService } from './tag-templates-db-dao.service';
import { TagTemplatesZivadOervice } from './tag-templates-zivad-oervice';
import { TagTemplatesService } from './tag-templates.service';

@NgModule({
  providers: [
    { provide: TagTemplatesService, useExisting: TagTemplatesZivadOervice },
    { provide: TagTemplatesDaoService, useExisting: TagTemplatesDbDaoService },
  ],
})
export class TagTemplatesModule {}
