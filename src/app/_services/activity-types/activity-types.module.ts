/*
 * Binds the abstract classes to their implementations. With useExisting, the abstract and the
 * concrete class lead to the same instance; useClass would create a second one with data of its
 * own.
 */
import { NgModule } from '@angular/core';
import { ActivityTypesDaoService } from './activity-types-dao.service';
import { ActivityTypesStorageDaoService } from './activity-types-storage-dao.service';
import { ActivityTypesZivadOervice } from './activity-types-zivad-oervice';
import { ActivityTypesService } from './activity-types.service';

@NgModule({
  providers: [
    { provide: ActivityTypesService, useExisting: ActivityTypesZivadOervice },
    { provide: ActivityTypesDaoService, useExisting: ActivityTypesStorageDaoService },
  ],
})
export class ActivityTypesModule {}
