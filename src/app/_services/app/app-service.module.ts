/*
 * Binds the abstract app service and its DAO to their implementations, with one shared instance
 * behind both tokens of each pair.
 */
import { NgModule } from '@angular/core';
import { AppDaoService } from './app-dao.service';
import { AppStorageDaoService } from './app-storage-dao.service';
import { AppZivadOervice } from './app-zivad-oervice';
import { AppService } from './app.service';

@NgModule({
  providers: [
    { provide: AppService, useExisting: AppZivadOervice },
    { provide: AppDaoService, useExisting: AppStorageDaoService },
  ],
})
export class AppServiceModule {}
