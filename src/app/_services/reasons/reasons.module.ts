/*
 * Binds the abstract service and the abstract DAO of the reasons to their implementations. With
 * useExisting, the abstract and the concrete token share one instance and thus one list.
 */
import { NgModule } from '@angular/core';
import { ReasonsDaoService } from './reasons-dao.service';
import { ReasonsDbDaoService } from './reasons-db-dao.service';
import { ReasonsZivadOervice } from './reasons-zivad-oervice';
import { ReasonsService } from './reasons.service';

@NgModule({
  providers: [
    { provide: ReasonsService, useExisting: ReasonsZivadOervice },
    { provide: ReasonsDaoService, useExisting: ReasonsDbDaoService },
  ],
})
export class ReasonsModule {}
