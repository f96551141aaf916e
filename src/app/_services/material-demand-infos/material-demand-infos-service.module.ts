/*
 * Binds the abstract service and the three abstract storage classes for material demands to their
 * implementations. Through useExisting each token shares the root instance of its class, so a sync
 * on the concrete service changes the very lists that users of the abstract one observe. With
 * useClass a second instance with lists of its own would arise.
 */
import { NgModule } from '@angular/core';
import { MaterialDeliveriesDaoService } from './material-deliveries-dao.service';
import { MaterialDeliveriesDbDaoService } from './material-deliveries-db-dao.service';
import { MaterialDemandInfosZivadOervice } from './material-demand-infos-zivad-oervice';
import { MaterialDemandInfosService } from './material-demand-infos.service';
import { MaterialDemandPositionsDaoService } from './material-demand-positions-dao.service';
import { MaterialDemandPositionsDbDaoService } from './material-demand-positions-db-dao.service';
import { MaterialDemandsDaoService } from './material-demands-dao.service';
import { MaterialDemandsDbDaoService } from './material-demands-db-dao.service';

@NgModule({
  providers: [
    { provide: MaterialDemandInfosService, useExisting: MaterialDemandInfosZivadOervice },
    { provide: MaterialDemandsDaoService, useExisting: MaterialDemandsDbDaoService },
    { provide: MaterialDemandPositionsDaoService, useExisting: MaterialDemandPositionsDbDaoService },
    { provide: MaterialDeliveriesDaoService, useExisting: MaterialDeliveriesDbDaoService },
  ],
})
export class MaterialDemandInfosServiceModule {}
