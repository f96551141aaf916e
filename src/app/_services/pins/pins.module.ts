/*
 * Binds the abstract pin service and DAO to their implementations; `useExisting` shares the root
 * instances, so all who inject them see one list.
 */
import { NgModule } from '@angular/core';
import { PinsDaoService } from './pins-dao.service';
import { PinsDbDaoService } from './pins-db-dao.service';
import { PinsZivadOervice } from './pins-zivad-oervice';
import { PinsService } from './pins.service';

@NgModule({
  providers: [
    { provide: PinsService, useExisting: PinsZivadOervice },
    { provide: PinsDaoService, useExisting: PinsDbDaoService },
  ],
})
export class PinsModule {}
