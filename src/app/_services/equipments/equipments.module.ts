/*
 * Binds the abstract equipment classes to their implementations; with useExisting, whoever injects
 * either token shares one instance, and thus one list and one id index.
 */
import { NgModule } from '@angular/core';
import { EquipmentsDaoService } from './equipments-dao.service';
import { EquipmentsDbDaoService } from './equipments-db-dao.service';
import { EquipmentsZivadOervice } from './equipments-zivad-oervice';
import { EquipmentsService } from './equipments.service';

@NgModule({
  providers: [
    { provide: EquipmentsService, useExisting: EquipmentsZivadOervice },
    { provide: EquipmentsDaoService, useExisting: EquipmentsDbDaoService },
  ],
})
export class EquipmentsModule {}
