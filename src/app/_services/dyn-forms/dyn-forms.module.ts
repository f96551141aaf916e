import { NgModule } from '@angular/core';
import { DynFormsDaoService } from './dyn-forms-dao.service';
import { DynFormsDbDaoService } from './dyn-forms-db-dao.service';
import { DynFormsZivadOervice } from './dyn-forms-zivad-oervice';
import { DynFormsService } from './dyn-forms.service';

@NgModule({
  providers: [
    { provide: DynFormsService, useExisting: DynFormsZivadOervice },
    { provide: DynFormsDaoService, useExisting: DynFormsDbDaoService },
  ],
})
export class DynFormsModule {}
